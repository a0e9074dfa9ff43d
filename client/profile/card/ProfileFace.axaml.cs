using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player whom a profile is about: portrait with frame and title, name and VIP level.</summary>
public partial class ProfileFace : View
{
    public ProfileFace()
    {
        InitializeComponent();
        portrait.Click += (_, _) => Pressed?.Invoke();
    }

    /// <summary>The portrait was pressed.</summary>
    public event Action? Pressed;

    /// <summary>A press on the portrait leads somewhere.</summary>
    public bool IsLink { set => portrait.IsHitTestVisible = value; }

    private UserUnit? user
    {
        get;
        set => Observable.Follow(ref field, value, u => u.UserVip.OnUpdateExp += OnUpdateVipExp, u => u.UserVip.OnUpdateExp -= OnUpdateVipExp);
    }

    public void Show(UserUnit shown)
    {
        user = shown;
        uIAvatar.Init(shown);
        OnUpdateVipExp();
    }

    protected override void OnDisabled() => user = null;

    private void OnUpdateVipExp()
    {
        vipBadgeImg.Exp = user!.UserVip.Exp;
        vipLevelTxt.Text = $"VIP {IngameManager.instance.vipConfigGame.GetVipLevelItem(vipBadgeImg.Exp).Level}";
    }
}
