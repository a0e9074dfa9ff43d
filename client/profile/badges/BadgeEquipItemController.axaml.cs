using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A badge that a player wears, or the empty place for one. On the own profile a press leads to other badges, and a red dot invites to fill the place.</summary>
public partial class BadgeEquipItemController : View
{
    public BadgeEquipItemController()
    {
        InitializeComponent();
        main.Click += (_, _) => PressMain();
        infoImg.Click += (_, _) => PressInfo();
    }

    /// <summary>Choose a badge for this slot.</summary>
    public event Action<BadgeEquipItemController>? OnPressMain;

    /// <summary>Tell about the badge.</summary>
    public event Action<BadgeEquipItemController>? OnPressInfo;

    /// <summary>The slot, from 0; -1 is the place of the rank in the hunter guild.</summary>
    public int equipId { get; set; }

    /// <summary>A slot of the player of this game, who can change it.</summary>
    public bool IsOwn
    {
        get;
        set
        {
            field = value;
            Classes.Set("own", value);
            OnUpdateInfo();
        }
    }

    /// <summary>None for an empty place.</summary>
    public BadgeItem? Item
    {
        get;
        set
        {
            field = value;
            OnUpdateInfo();
        }
    }

    public void SetSelect(bool isSelect) => selectImg.IsVisible = isSelect;

    public void PressMain()
    {
        if (IsOwn)
        {
            OnPressMain?.Invoke(this);
        }
    }

    public void PressInfo()
    {
        if (Item != null)
        {
            OnPressInfo?.Invoke(this);
        }
    }

    protected override void OnTexts() => OnUpdateInfo();

    private void OnUpdateInfo()
    {
        badgeImg.Source = Item?.Frame0;
        infoImg.IsVisible = Item != null;
        plus.IsVisible = IsOwn && Item == null;
        notifyImg.Count = IsOwn && Item == null && IsNext() ? Badge.Dot : 0;
    }

    /// <summary>It is the first free slot, and there is something to put in.</summary>
    private bool IsNext()
    {
        var worn = Me.UserBadgeEquip;
        return worn.NextSlot == equipId && IngameManager.instance.badgeConfigGame.badgeItems.Exists(b => b is { Owned: true, IsRepairing: false } && !worn.ChildIds.Contains(b.Id));
    }
}
