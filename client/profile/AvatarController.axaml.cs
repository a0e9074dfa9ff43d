using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player at the top of the main screens: portrait, name and the way to the next VIP level. Leads to the own profile.</summary>
public partial class AvatarController : View
{
    public AvatarController()
    {
        InitializeComponent();
        Open.Click += static (_, _) => PressAvatar();
    }

    public static void PressAvatar()
    {
        PopupManager.ShowPopup(PopupType.PlayerInfomation);
        FabricTrackingManager.CustomEvent("MainScreenPopup", ("Method", "PressAvatar"));
    }

    protected override void OnEnabled()
    {
        var vip = Me.UserVip;
        uIAvatar.Init();
        Listen(DrawVip, h => vip.OnUpdateExp += h, h => vip.OnUpdateExp -= h);
    }

    protected override void OnTexts() => DrawVip();

    private void DrawVip()
    {
        int exp = Me.UserVip.Exp;
        var levels = IngameManager.instance.vipConfigGame;
        var level = levels.GetVipLevelItem(exp);
        var next = levels.GetVipLevelItemByLevel(level.Level + 1);
        int way = next.TotalExp - level.TotalExp;
        (VipBar.Value, VipBar.Text) = way > 0 ? ((double)(exp - level.TotalExp) / way, string.Create(CultureInfo.CurrentCulture, $"{exp - level.TotalExp:N0}/{way:N0}")) : (1, "");
    }
}
