/*
 * Ranks up to 200 players by cards given or cards received, depending on the command in the first
 * argument. The server does the choosing by card, so each new tab asks it again.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The players who have given or got most cards.</summary>
public sealed class GetGiftingUserLeaderboardPopup : CardList<CardCountRow>
{
    public GetGiftingUserLeaderboardPopup()
        : base("report_cards")
    {
        // The chosen card travels as Selector, with -1 for all cards.
        Query = () => new(adminToolCommand) { [AdminKey.Selector] = type, [AdminKey.Skip] = 0, [AdminKey.Limit] = 200 };
        Read = CardCountRow.Read;
        Columns = [new(2, Player(static r => r.UserId)) { Heading = "adtool_player" }, new(1, Number(static r => r.Count)) { Heading = "report_cards" }];
    }

    protected override string Caption => adminToolCommand == AdminToolCommand.GetGiftingUserSendLeaderboard ? "adtool_gifting_senders" : "adtool_gifting_receivers";

    /// <summary>
    /// The rows at hand hold only totals for the old choice, which cannot be split by card here.
    /// </summary>
    protected override void SetType() => PressRefresh();
}
