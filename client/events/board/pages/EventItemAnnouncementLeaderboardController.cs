/*
 * Gives SeasonBoard the event item window, the player's total and the request; the best place is
 * numbered 0 here, so TakeBoard shifts nothing.
 */
namespace Velmora.Client;

/// <summary>Who has found most event items.</summary>
public sealed class EventItemAnnouncementLeaderboardController() : SeasonBoard(ConfigGame.EventItemPicture, "event_board_empty")
{
    protected override int OwnScore => Me.UserEventItem.TotalItem;
    protected override EventWindow Window => Data.EventItem;

    protected override void Ask() => LeaderBoardManager.SendRequest_GetLeaderBoard(Velmora.Protocol.BoardType.EventItem, 0, Places, "", true, packet => TakeBoard(packet, "TotalItem", 0));
}
