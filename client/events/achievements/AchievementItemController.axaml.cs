/*
 * Draws one row of the achievement list from two values that its owner sets, Item and
 * ValueCurrent. A new Item redraws the whole row and a new ValueCurrent only the progress; Draw
 * ends in DrawProgress, so the two may be set in either order. The buttons claim nothing
 * themselves: they raise Pressed, and the owner sends the request.
 */
using Avalonia.Controls;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>An achievement: its next level with the goal, what that pays, and how far the player is.</summary>
public partial class AchievementItemController : View
{
    private const int CoinGroup = 5;
    /// <summary>
    /// A reward of this amount is not part of the level and its field stays hidden; an amount of 0
    /// would be shown.
    /// </summary>
    private const int Nothing = -1;

    public AchievementItemController()
    {
        InitializeComponent();
        claimBtn.Click += (_, _) => Press(x2: false);
        doubleBtn.Click += (_, _) => Press(x2: true);
    }

    /// <summary>The player wants the reward; true for the doubled one, after a video.</summary>
    public event Action<bool>? Pressed;

    public ChildAchievementItem? Item
    {
        get;
        set
        {
            field = value;
            Draw();
        }
    }

    /// <summary>What was counted.</summary>
    public long ValueCurrent
    {
        get;
        set
        {
            field = value;
            DrawProgress();
        }
    }

    protected override void OnTexts() => Draw();

    /// <summary>The reward comes only once, so a press counts only while the other button's request isn't under way.</summary>
    private void Press(bool x2)
    {
        if (!claimBtn.IsBusy && !doubleBtn.IsBusy)
        {
            Pressed?.Invoke(x2);
        }
    }

    /// <summary>
    /// Needs Item to be set, which DrawProgress checks before it calls this.
    /// </summary>
    private string Write(long number) => Item!.MainId == CoinGroup ? CommonHelper.CoinToString(number) : $"{number:N0}";

    private void Draw()
    {
        if (Item is not { } level)
        {
            return;
        }

        // MainId is used as the index, so a group has to stand in the table at the position of its
        // id.
        var group = Config.mainAchievementItems[level.MainId];
        iconImg.Source = Runtime.Content.Picture(group.Spr);
        titleTxt.Text = LocalizationManager.GetText(group.NameKey);
        descritionTxt.Text = LocalizationManager.GetText(group.DescriptionKey, ("quantity", $"{level.ValueToDone:N0}"));
        // AchievementPopup.LevelOf gives a done level only when the whole group is done, so then
        // each star is lit. Otherwise Level 2 of 5 lights the stars 0 and 1.
        DrawStars(group.ChildAchievementItems.Length, level.IsDone ? group.ChildAchievementItems.Length : level.Level);
        (coinReceive.IsVisible, coinReceiveTxt.Text) = (!level.IsDone && level.CoinReward != Nothing, CommonHelper.CoinToString(level.CoinReward));
        (gemReceive.IsVisible, gemReceiveTxt.Text) = (!level.IsDone && level.GemReward != Nothing, $"{level.GemReward:N0}");
        (pigSkinReceive.IsVisible, pigSkinReceiveTxt.Text) = (!level.IsDone && level.PigSkinReward != Nothing, $"{level.PigSkinReward:N0}");
        thingReceive.Show(level.IsDone ? [] :
        [
            .. level.AvatarFrameItemsReward.Select(static f => new Gift(GiftType.AvatarFrame, f)), .. level.SelectAvatarItemsReward.Select(static a => new Gift(GiftType.AvatarItem, a)),
        ]);
        DrawProgress();
    }

    private void DrawStars(int levels, int lit)
    {
        starDoneImgs.Children.Clear();
        for (int i = 0; i < levels; i++)
        {
            starDoneImgs.Children.Add(new Icon { Sign = "star", Size = 20, Fill = (IBrush)this.FindResource(i < lit ? "TextGold" : "LineSoft")! });
        }
    }

    private void DrawProgress()
    {
        if (Item is not { } level)
        {
            return;
        }

        (recvTransf.IsVisible, doneGroupObj.IsVisible) = (!level.IsDone && ValueCurrent >= level.ValueToDone, level.IsDone);
        // Capped at the goal: 130 of 100 is written as 100 / 100.
        long reached = Math.Min(ValueCurrent, level.ValueToDone);
        // The cast keeps the fraction, so 30 of 120 gives 0.25 and not 0, and Math.Max avoids a
        // division by zero when the goal is 0.
        doneImg.Value = level.IsDone ? 1 : reached / (double)Math.Max(1, level.ValueToDone);
        doneImg.Text = level.IsDone ? "" : $"{Write(reached)} / {Write(level.ValueToDone)}";
    }
}
