using System.Text.Json.Nodes;
using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What the staff have written to the players.</summary>
public sealed class GetAdminSendMailPopup : AdminList<MailItem>
{
    public GetAdminSendMailPopup()
        : base("adtool_staff_mails")
    {
        Query = static () => new(AdminToolCommand.GetHistorySendMail) { [AdminKey.Limit] = 50, [AdminKey.Skip] = 0 };
        Read = static row => ToMail(SentMailRow.Read(row));
        Opens = static _ => { };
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
        mail.Gifts.AddRange(row.Gifts);
        return mail;
    }

    private sealed record GiftsCell : ListCell<MailItem>
    {
        internal override double Height => 100;

        internal override (Control View, Action<MailItem> Fill) Make()
        {
            var gifts = new WrapPanel { ItemSpacing = 6 };
            return (new Viewbox { Child = gifts, MaxHeight = Height, HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Left }, mail => GiftMailItemController.ShowAll(gifts, mail.Gifts));
        }
    }
}
