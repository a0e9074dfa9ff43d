using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The sets of emoji side by side; one of them can be looked at with all its emoji.</summary>
public partial class ShopEmojiTabControllerV2 : ShopPage
{
    public ShopEmojiTabControllerV2()
    {
        InitializeComponent();
        list.Setup(MakeRow, static (row, i) => row.Show(Sets[i]));
        details.backBtn.Click += (_, _) => GoBack();
    }

    /// <summary>Everybody has the first one.</summary>
    internal static SetEmojiItem[] Sets => [.. Config.setEmojiItems.Skip(1).Where(static s => !s.IsRepairing)];

    public override void Open(ShopGoods goods) => GoBack();

    public override bool GoBack()
    {
        if (!details.IsVisible)
        {
            return false;
        }

        (details.IsVisible, list.IsVisible) = (false, true);
        list.Refresh(Sets.Length);
        return true;
    }

    public void PressSet(SetEmojiItem set)
    {
        (details.IsVisible, list.IsVisible) = (true, false);
        details.Show(set);
    }

    protected override void OnTexts() => list.Refresh(Sets.Length);

    private ShopEmojiItemController MakeRow()
    {
        var row = new ShopEmojiItemController();
        row.Pressed += PressSet;
        return row;
    }
}
