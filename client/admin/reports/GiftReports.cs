/*
 * Fills in admin lists about gift codes, given cards and first-purchase packs. The constructors
 * assign settings, columns and lambdas to the AdminList base; a request is put together only when
 * Query is called, so it sees the arguments and the chosen card of that moment. CardList sets a
 * row of card tabs above the base body and keeps the choice in type. A tab change stores type
 * first and then calls SetType, which one subclass uses to filter rows it already has and the
 * other to ask again. GetFTBUserPopup also changes data, by a reset command on a row.
 */
using System.Globalization;
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The gift codes and how often each was used.</summary>
public sealed class GetGiftCodePopup : AdminList<GiftCodeRow>
{
    public GetGiftCodePopup()
        : base("adtool_giftcodes")
    {
        // Asks for the first 200 codes; no later page is requested here, so the number in the
        // total line is not a count of all codes once there are more.
        Query = static () => new(AdminToolCommand.GetGiftCode) { [AdminKey.Limit] = 200, [AdminKey.Skip] = 0 };
        Read = GiftCodeRow.Read;
        Pause = 5;
        (Total, Failure) = (static n => $"GIFTCODE: {n}", "GIFTCODE: Lỗi");
        // A row stands for a code and not for a player, so opening it is set to do nothing.
        Opens = static _ => { };
        Columns =
        [
            new(2, new TextCell<GiftCodeRow>(static r => r.GiftCode, "") { Look = "strong" }, Text(static r => r.Type.ToString(CultureInfo.InvariantCulture)), Text(static r => r.UserIdCreated, "UserIdCreated: ")) { Heading = "report_code" },
            new(2.4, Date(static r => r.TsCreated, AdminTime.Exact, "TsCreated: "), Date(static r => r.TsStart, AdminTime.Exact, "TsStart: "), Date(static r => r.TsExpired, AdminTime.Exact, "TsExpired: ", never: "MAX")) { Heading = "report_time" },
            new(1.3, Number(static r => r.Coin, "Coin: "), Number(static r => r.Gem, "Gem: "), Number(static r => r.PigSkin, "PigSkin: ")) { Heading = "report_gifts" },
            new(1.1, Number(static r => r.UsedCount, "UsedCount: ")) { Heading = "report_uses" },
        ];
    }
}

/// <summary>A list about cards, of all kinds or of one.</summary>
public abstract class CardList<T> : AdminList<T>
{
    /// <summary>
    /// Built with the object but filled in MakeBody; the tab's Tag, not its position, says which
    /// card it stands for.
    /// </summary>
    private readonly Tabs cards = new() { Classes = { "segment" } };

    protected CardList(string caption)
        : base(caption) => NeedsArguments = true;

    /// <summary>The card that is wanted; -1 is all.</summary>
    protected int type { get; private set; } = -1;

    /// <summary>
    /// The opener passes the command itself as argument 0. One class can so serve both directions,
    /// given and got, and the captions are chosen from the same value.
    /// </summary>
    protected AdminToolCommand adminToolCommand => Argument<AdminToolCommand>(0);

    /// <summary>
    /// Called after type has changed. A subclass must bring its rows in line with type here, either
    /// from what it holds or by a new request.
    /// </summary>
    protected abstract void SetType();

    protected override Control MakeBody()
    {
        cards.Items.Add(new Tab { [!ContentControl.ContentProperty] = Texts.Follow("report_all") });
        // The "all" tab comes first and has no Tag; one tab for each configured card follows, in
        // the order of the configuration. Tag must hold an int, since a boxed value of another
        // number type would be read back as -1.
        foreach (var card in IngameManager.instance.giftingEventConfigGame.GiftForMyFriendItemLst)
        {
            cards.Items.Add(new Tab { Content = new Image { Source = Runtime.Content.Picture(card.Name), Width = 40, Height = 30 }, Tag = card.Id });
        }

        // Selected before the handler is attached, so this first choice does not call SetType
        // while the body is still being made. The field type already starts at -1, which matches
        // the first tab.
        cards.SelectedIndex = 0;
        cards.SelectionChanged += (_, _) =>
        {
            // A tab with Tag 3 gives 3; the "all" tab has a null Tag and gives -1, as does no
            // selection. It must be set before SetType, because the subclasses read it from their
            // lambdas.
            type = (cards.SelectedItem as Control)?.Tag as int? ?? -1;
            SetType();
        };
        DockPanel.SetDock(cards, Dock.Top);
        return new DockPanel { VerticalSpacing = 10, Children = { cards, base.MakeBody() } };
    }
}

/// <summary>The cards that a player has given or got.</summary>
public sealed class GetGiftingUserPopup : CardList<GivenCardRow>
{
    public GetGiftingUserPopup()
        : base("report_cards")
    {
        // Argument 0 is taken by the command, so the player comes at 1.
        UserIdAt = 1;
        Query = () => About(new(adminToolCommand) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 200 });
        Read = GivenCardRow.Read;
        // The card is filtered here and is not part of the request, so a chosen card shows only
        // its rows among the 200 asked for. With type 3, rows with GiftId 3 stay, newest first;
        // with -1 all stay.
        Order = rows => rows.Where(r => type is -1 || r.GiftId == type).OrderByDescending(static r => r.TsSend);
        (Total, Missing, Failure) = (static n => $"Total: {n}", "Total: FAIL", "Total: FAIL");
        Opens = static r => Profile.Open(r.OtherId);
        // The first name is the receiver and the second the giver. For sent cards the other player
        // received and userUnit gave; for received cards the two change places. Both cases read
        // userUnit, so a player must be set before rows are drawn.
        Columns =
        [
            new(2, new NameCell<GivenCardRow>(r => IsSent ? r.OtherId : userUnit!.UserId), new NameCell<GivenCardRow>(r => IsSent ? userUnit!.UserId : r.OtherId, "Send by: ")) { Heading = "adtool_player" },
            new(1, Text(static r => r.GiftId.ToString(CultureInfo.InvariantCulture), "GiftId: ")) { Heading = "report_card" },
            new(1.6, Date(static r => r.TsSend, "MM'/'dd'/'yyyy HH':'mm", "TsSend: ")) { Heading = "report_time" },
        ];
    }

    protected override string Caption => IsSent ? "adtool_gifts_sent" : "adtool_gifts_received";

    /// <summary>
    /// Any command other than GetGiftingUserSend counts as received, for the caption as well as for
    /// the names.
    /// </summary>
    private bool IsSent => adminToolCommand == AdminToolCommand.GetGiftingUserSend;

    /// <summary>
    /// Needs no new request, since Order applies type to rows that have already come.
    /// </summary>
    protected override void SetType() => ChooseAnew();
}

/// <summary>Who has given or got most cards.</summary>
public sealed class GetGiftingUserLeaderboardPopup : CardList<CardCountRow>
{
    public GetGiftingUserLeaderboardPopup()
        : base("report_cards")
    {
        // The card goes to the server as the selector, with -1 for all cards. The lambda reads
        // type at each call, so a refresh after a tab change asks for the new card.
        Query = () => new(adminToolCommand) { [AdminKey.Selector] = type, [AdminKey.Skip] = 0, [AdminKey.Limit] = 200 };
        Read = CardCountRow.Read;
        (Total, Missing, Failure) = (n => type == -1 ? $"All: {n} {adminToolCommand}" : $"GiftId: {type} {n} {adminToolCommand}", "Total: FAIL", "Total: FAIL");
        Columns = [new(2, Player(static r => r.UserId)) { Heading = "adtool_player" }, new(1, Number(static r => r.Count, "Count: ")) { Heading = "report_cards" }];
    }

    protected override string Caption => adminToolCommand == AdminToolCommand.GetGiftingUserSendLeaderboard ? "adtool_gifting_senders" : "adtool_gifting_receivers";

    /// <summary>
    /// The counts depend on the card in the request, so rows at hand cannot be filtered and must be
    /// fetched again.
    /// </summary>
    protected override void SetType() => PressRefresh();
}

/// <summary>The gem packs that no longer bring a player the bonus of a first purchase.</summary>
public sealed class GetFTBUserPopup : AdminList<BoughtPackRow>
{
    public GetFTBUserPopup()
        : base("adtool_offers")
    {
        (NeedsArguments, Pause) = (true, 10);
        Query = () => About(new(AdminToolCommand.GetFTBUser));
        Read = BoughtPackRow.Read;
        Opens = static _ => { };
        RowButton = ("report_reset", PressReset);
        // The pack's Id is used as a position in the shop list. If the list has 10 packs, Id 4
        // shows the fifth one's product type, while Id 12 finds nothing and shows "12".
        Columns =
        [
            new(2, Text(static r => Config.shopGemInAppPurchaseItems.ElementAtOrDefault(r.Id)?.ProductType.ToString() ?? $"{r.Id}")) { Heading = "report_product" },
            new(1, Text(static r => r.IAPCount.ToString(CultureInfo.InvariantCulture), "Count: ")) { Heading = "report_uses" },
        ];
    }

    /// <summary>
    /// Packs with a count of 0 are left out. A null from the base is passed on as null and does not
    /// turn into an empty list.
    /// </summary>
    protected override IEnumerable<BoughtPackRow>? RowsOf(CustomOperationResponse answer) => base.RowsOf(answer)?.Where(static r => r.IAPCount > 0);

    /// <summary>
    /// On success the row leaves the list without a new request; rows are compared by Id, so every
    /// row of that pack goes. ToArray runs the filter before Take is called, so Take does not
    /// receive a query that still reads Shown.
    /// </summary>
    private void PressReset(BoughtPackRow row) => About(new(AdminToolCommand.ResetFTBUser)
    {
        [AdminKey.Selector] = row.Id,
        Asks = true,
        Success = "OK",
        Failure = "FAIL",
        Done = () => Take(Shown.Where(r => r.Id != row.Id).ToArray()),
    }).Run();
}
