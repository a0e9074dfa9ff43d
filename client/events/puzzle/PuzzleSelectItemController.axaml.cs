/*
 * Draws one puzzle from its settings, the player's record of it and the event's phase. Draw works
 * everything out anew from these, so it can be run again after any change. An owned puzzle offers
 * play and an unowned one offers purchase, both only while the event runs.
 */
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A puzzle to play, or to buy: its picture, the stars with what each pays, and the player's best time.</summary>
public partial class PuzzleSelectItemController : ItemView<PuzzleMiniGame>
{
    public PuzzleSelectItemController()
    {
        InitializeComponent();
        // Item is read at the click, so the button opens the puzzle that the view holds then.
        playBtn.Click += (_, _) => PopupManager.ShowPopup(PopupType.PuzzleMiniGame, [Item!.Id]);
    }

    protected override void Draw()
    {
        IsVisible = Item != null;
        if (Item is not { } puzzle)
        {
            return;
        }

        var (mine, isOwned, window) = (PuzzleConfigGame.MineOf(puzzle), PuzzleConfigGame.IsOwned(puzzle), Data.Puzzle);
        mainImg.Source = Runtime.Content.Picture(puzzle.MainSpr);
        starImgs.Show(mine?.StarId ?? 0);
        // Without this, a second Draw would add the reward lines again below the old ones.
        rewards.Children.Clear();
        foreach (var (i, star) in puzzle.Stars.Index())
        {
            var line = new GiftLine { Size = 22, Opacity = i < mine?.StarId ? 0.45 : 1 };
            line.Show(star.Gifts);
            // A Timer of 90,000 on the first star reads "1★ < 01:30".
            line.Children.Insert(0, new TextBlock { Classes = { "soft" }, Text = $"{i + 1}★ < {PuzzleConfigGame.Write(star.Timer)}" });
            rewards.Children.Add(line);
        }

        highestTimerTxt.Text = $"{LocalizationManager.GetText("puzzle_personal_best_txt")} {PuzzleConfigGame.Write(mine?.HighestTimer ?? 0)}";
        remainPlayCountTxt.Text = isOwned
            ? $"{LocalizationManager.GetText("puzzle_challenges_remaining_txt")} {PuzzleConfigGame.PlaysLeft(puzzle):N0}/{puzzle.MaxPlayCount:N0}"
            : LocalizationManager.GetText("puzzle_not_purchased_txt");
        remainPlayCountTxt.IsVisible = window.IsRunning;
        (playBtn.IsVisible, buyBtn.IsVisible) = (isOwned && window.IsRunning, !isOwned && window.IsRunning && IAPManager.IsSelling);
        playBtn.IsEnabled = PuzzleConfigGame.PlaysLeft(puzzle) > 0;
        if (!isOwned)
        {
            buyBtn.Sell(puzzle.Id, puzzle.ProductType, nameof(PuzzleSelectItemController));
        }
    }
}
