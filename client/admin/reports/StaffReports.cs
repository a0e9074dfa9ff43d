/*
 * Sets up the lists about the staff: roles given, members, letters sent, balances changed and
 * players watched. Most of it is a Query, a Read and columns handed to the base. The letters take
 * a longer way: a raw row is read as SentMailRow, and ToMail turns it into the MailItem that the
 * mail texts and the gift cell can draw. In these rows UserId and AdminUserId are different
 * people, the one concerned and the staff member who acted.
 */
using System.Text.Json.Nodes;
using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Who got which role, and from whom.</summary>
public sealed class GetAdminUserPopup : AdminList<RoleRow>
{
    public GetAdminUserPopup()
        : base("adtool_staff_roles")
    {
        Query = static () => new(AdminToolCommand.GetAdminUser) { [AdminKey.Limit] = 1000, [AdminKey.Skip] = 0 };
        Read = RoleRow.Read;
        Pause = 5;
        Total = static n => $"Admin User: {n}";
        // UserId is the one who got the role; AdminUserId, beneath the reason, is the one who gave
        // it.
        Columns =
        [
            new(2, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(1.2, Text(static r => r.UserRole)) { Heading = "report_role" },
            new(2.4, Text(static r => r.Reason), Text(static r => r.AdminUserId, "AdminUserId: ")) { Heading = "adtool_reason" },
            new(1.4, Date(static r => r.TsCreate, AdminTime.Minute)) { Heading = "report_time" },
        ];
    }
}

/// <summary>Who belongs to the staff.</summary>
public sealed class GetAdminPlayerPopup : AdminList<StaffMemberRow>
{
    public GetAdminPlayerPopup()
        : base("adtool_staff_players")
    {
        // Asks for the members themselves, whereas GetAdminUser brings the log of roles given. The
        // rows so have neither reason nor time.
        Query = static () => new(AdminToolCommand.GetAdminPlayer) { [AdminKey.Limit] = 1000, [AdminKey.Skip] = 0 };
        Read = StaffMemberRow.Read;
        Pause = 5;
        Total = static n => $"Admin User: {n}";
        Columns = [new(2, Player(static r => r.UserId)) { Heading = "adtool_player" }, new(1, Text(static r => r.UserRole)) { Heading = "report_role" }];
    }
}

/// <summary>What the staff have written to the players.</summary>
public sealed class GetAdminSendMailPopup : AdminList<MailItem>
{
    public GetAdminSendMailPopup()
        : base("adtool_staff_mails")
    {
        Query = static () => new(AdminToolCommand.GetHistorySendMail) { [AdminKey.Limit] = 50, [AdminKey.Skip] = 0 };
        // Two steps, so that the columns can use the same MailTexts functions that work on a
        // MailItem.
        Read = static row => ToMail(SentMailRow.Read(row));
        Opens = static _ => { };
        // The first column has the sender, the time and the receivers. The receivers come from
        // MailId, which ToMail has filled with them, and get two lines because there may be many.
        Columns =
        [
            new(1.5, Player(static m => m.UserId), Text(MailTexts.Sent), Text(static m => m.MailId, lines: 2)) { Heading = "report_mail_who" },
            new(3, new TextCell<MailItem>(MailTexts.Title, "") { Look = "strong" }, Text(MailTexts.Content, lines: 4)) { Heading = "report_mail_text" },
            new(2.4, new GiftsCell()) { Heading = "report_gifts" },
        ];
    }

    /// <summary>The letter as a player gets it, with its receivers in the place of its number.</summary>
    internal static MailItem ToMail(SentMailRow row)
    {
        // MailId holds the receivers here: ids 7 and 8 give "7 8 " with a space at the end, and no
        // ids give "ALL". Such an item is for display only and must not be used to find a letter
        // by its number. Each replacement is written as a JSON array in text form, so a name "n"
        // with the text "5" becomes ["n","5"], with quotes inside the values escaped.
        var mail = new MailItem
        {
            UserId = row.UserIdSend,
            MailId = row.UserIds.Length == 0 ? "ALL" : string.Concat(row.UserIds.Select(static id => $"{id} ")),
            IsLocalization = row.IsLocalization,
            TsSend = row.TsSend,
            Title = row.Title,
            Content = row.Content,
            Replaces = [.. row.Replaces.Select(static r => new JsonArray(r.Name, r.Value).ToJsonString())],
        };
        // The gifts are added to the list that the new item already has, so the row's own
        // collection is not shared with it.
        mail.Gifts.AddRange(row.Gifts);
        return mail;
    }

    /// <summary>
    /// Draws a letter's gifts as pictures in a row of the list, which the text cells cannot do.
    /// </summary>
    private sealed record GiftsCell : ListCell<MailItem>
    {
        /// <summary>
        /// Also used as the limit of the view in Make, so the cell and its content stay in step if
        /// it is changed.
        /// </summary>
        internal override double Height => 100;

        internal override (Control View, Action<MailItem> Fill) Make()
        {
            // Each call of Make creates its own panel, and the returned Fill keeps hold of it.
            // Filling again for another letter therefore works on the same panel and builds no new
            // view.
            var gifts = new WrapPanel { ItemSpacing = 6 };
            // The Viewbox scales its content to fit and does not cut it off: gifts that need a
            // height of 200 are drawn at half size under the limit of 100.
            return (new Viewbox { Child = gifts, MaxHeight = Height, HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Left }, mail => GiftMailItemController.ShowAll(gifts, mail.Gifts));
        }
    }
}

/// <summary>Which balances the staff have changed, of everybody or of one player.</summary>
public sealed class GetAdminCurrencyUserLogPopup : AdminList<StaffCurrencyLogRow>
{
    public GetAdminCurrencyUserLogPopup()
        : base("adtool_staff_currencies")
    {
        // Goes through About, so the list can be for everybody or for one player, as decided when
        // the request is built.
        Query = () => About(new(AdminToolCommand.GetAdminCurrencyLogUser) { [AdminKey.Limit] = 1000, [AdminKey.Skip] = 0 });
        Read = StaffCurrencyLogRow.Read;
        // Each row wraps an ordinary currency change in Change and adds whose balance it was and
        // who changed it. The amounts, text and time must so be read through Change, and the two
        // ids from the row.
        Columns =
        [
            new(2, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(1.2, Currency(static r => r.Change.Amount, static r => r.Change.CurrencyType)) { Heading = "report_amount" },
            new(1.4, Number(static r => r.Change.Before), Number(static r => r.Change.After)) { Heading = "report_before_after" },
            new(2.4, Text(static r => r.Change.Log), Text(static r => r.AdminUserId, "AdminUserId: ")) { Heading = "adtool_reason" },
            new(1.6, Date(static r => r.Change.TsCreate, AdminTime.Second)) { Heading = "report_time" },
        ];
    }
}

/// <summary>The players on whom the staff keep an eye.</summary>
public sealed class GetTickUserPopup : AdminList<TickRow>
{
    public GetTickUserPopup()
        : base("adtool_ticked")
    {
        // The same request each time, for the first 500 watched players; nothing in it depends on
        // a chosen player.
        Query = static () => new(AdminToolCommand.GetAllTickUser) { [AdminKey.Limit] = 500, [AdminKey.Skip] = 0, [AdminKey.SubType] = 0 };
        Read = TickRow.Read;
        (Loading, Total, Failure) = ("TickUserItem: loading...", static n => $"TickUserItem: {n}", "LỖI");
        // UserId is the player being watched, and AdminUserId the staff member belonging to the
        // entry.
        Columns =
        [
            new(2, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(2, Date(static r => r.TsCreate, AdminTime.Exact, "TsCreate: "), Text(static r => r.AdminUserId, "AdminUserId: ")) { Heading = "report_time" },
        ];
    }
}
