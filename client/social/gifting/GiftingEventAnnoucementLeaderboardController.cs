using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Who has given most this season, with the player's own place below.</summary>
public sealed class GiftingEventAnnoucementLeaderboardController : View
{
    private const int Places = 50;
    private const double Pause = 5;
    private readonly RowList list = new() { RowHeight = 52, Gap = 6 };
    private readonly SocialTopItemController mine = new() { IsOwn = true, Height = 52, Margin = new(0, 10, 12, 0) };
    private SocialTopItem[] rows = [];
    private double nextTimeGetEvent;

    public GiftingEventAnnoucementLeaderboardController()
    {
        list.Setup(static () => new SocialTopItemController(), (row, i) =>
        {
            row.Item = rows[i];
            row.IsOwn = rows[i].UserId == Me.UserId;
        });
        DockPanel.SetDock(mine, Dock.Bottom);
        Content = new DockPanel { Children = { mine, list } };
    }

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;

    protected override void OnEnabled()
    {
        Show();
        if (Loop.Time >= nextTimeGetEvent)
        {
            nextTimeGetEvent = Loop.Time + Pause;
            PhotonNetworkAPI.instance.GetGiftingPointLeaderboard(0, Places, Take);
        }
    }

    protected override void OnTexts() => list.Empty ??= new EmptyState { Picture = Runtime.Content.Picture("object/gift.webp"), Text = LocalizationManager.GetText("gifting_board_empty") };

    private void Take(CustomOperationResponse answer)
    {
        if (answer.Result != 0)
        {
            return;
        }

        rows = [.. (answer.ScriptData!.GetObjects(GiftingKey.Gifts) ?? []).Select(static row => WireValue.Row(row, 2)).Select(static (row, place) => LeaderBoardManager.Row(WireValue.Of<string>(row[0]), place, WireValue.Int(row[1])))];
        mine.Item = LeaderBoardManager.Row(Me.UserId, answer.ScriptData.GetInt(GiftingKey.OwnPlace, LeaderBoardManager.NoRank), Me.UserGifting.GiftingPoint);
        Show();
    }

    private void Show()
    {
        mine.Item ??= LeaderBoardManager.Row(Me.UserId, LeaderBoardManager.NoRank, Me.UserGifting.GiftingPoint);
        list.Refresh(rows.Length, 0);
    }
}
