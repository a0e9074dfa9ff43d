/*
 * Shows the cards one player gave or received, up to 200, with the other player and the time. The
 * command in the first argument sets the direction, and the second argument is the player. The
 * card tabs only filter rows already fetched, through Order.
 */
using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The cards that a player has given or got.</summary>
public sealed class GetGiftingUserPopup : CardList<GivenCardRow>
{
    public GetGiftingUserPopup()
        : base("report_cards")
    {
        UserIdAt = 1;
        // The chosen card is not sent, so the 200 rows are counted over all cards.
        Query = () => About(new(adminToolCommand) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 200 });
        Read = GivenCardRow.Read;
        // With type -1 every row passes; with type 3 only rows whose GiftId is 3 remain. The
        // newest come first.
        Order = rows => rows.Where(r => type is -1 || r.GiftId == type).OrderByDescending(static r => r.TsSend);
        Opens = static r => Profile.Open(r.OtherId);
        // The recipient stands first and the giver below. For sent cards that is the other player,
        // then this one; for received cards the two change places. userUnit must be set when these
        // cells are filled.
        Columns =
        [
            new(2, new NamesCell<GivenCardRow>(r => [IsSent ? r.OtherId : userUnit!.UserId]), new NamesCell<GivenCardRow>(r => [IsSent ? userUnit!.UserId : r.OtherId], "report_from")) { Heading = "adtool_player" },
            new(1, new TextCell<GivenCardRow>(static r => r.GiftId.ToString(CultureInfo.InvariantCulture), "") { Picture = PictureOf }) { Heading = "report_card" },
            new(1.6, Date(static r => r.TsSend, AdminTime.Minute)) { Heading = "report_time" },
        ];
    }

    protected override string Caption => IsSent ? "adtool_gifts_sent" : "adtool_gifts_received";

    private bool IsSent => adminToolCommand == AdminToolCommand.GetGiftingUserSend;

    /// <summary>
    /// A card that is no longer in the configuration gives null, so the row has no picture but
    /// still its number.
    /// </summary>
    private static string? PictureOf(GivenCardRow row) => IngameManager.instance.giftingEventConfigGame.GiftForMyFriendItemLst.Find(c => c.Id == row.GiftId)?.Name;

    protected override void SetType() => ChooseAnew();
}
