/*
 * Lists up to 50 letters sent by staff, with sender, recipients, text and gifts. ToMail turns a
 * row into the MailItem that MailTexts works on, and writes each replacement as a small JSON array
 * of name and value. The list and the message box both take title and content from there, so they
 * show the same wording.
 */
using System.Text.Json.Nodes;
using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What the staff have written to the players: who to whom, and what came with it. A press shows the whole letter.</summary>
public sealed class GetAdminSendMailPopup : AdminList<SentMailRow>
{
    public GetAdminSendMailPopup()
        : base("adtool_staff_mails")
    {
        Query = static () => new(AdminToolCommand.GetHistorySendMail) { [AdminKey.Limit] = 50, [AdminKey.Skip] = 0 };
        Read = SentMailRow.Read;
        Opens = static m => PopupManager.MessageBox(MailTexts.Title(ToMail(m)), MailTexts.Content(ToMail(m)), true);
        // A letter without named recipients went either to everybody or to players who are gone;
        // IsForAll tells the two apart.
        Columns =
        [
            new(2, Player(static m => m.AdminUserId), new NamesCell<SentMailRow>(static m => m.UserIds, "report_to") { Lines = 2, Nobody = static m => m.IsForAll ? "report_to_all" : "report_to_gone" },
                new NamesCell<SentMailRow>(static m => [m.UserIdSend], "report_signed"), Date(static m => m.TsSend)) { Heading = "report_mail_who" },
            new(3, new TextCell<SentMailRow>(static m => MailTexts.Title(ToMail(m)), "") { Look = "strong" }, Text(static m => MailTexts.Content(ToMail(m)), lines: 4)) { Heading = "report_mail_text" },
            new(2, new GiftsCell()) { Heading = "report_gifts" },
        ];
    }

    /// <summary>The letter as a player reads it.</summary>
    private static MailItem ToMail(SentMailRow row) => new()
    {
        IsLocalization = row.IsLocalization,
        Title = row.Title,
        Content = row.Content,
        Replaces = [.. row.Replaces.Select(static r => new JsonArray(r.Name, r.Value).ToJsonString())],
    };

    /// <summary>
    /// Draws the gifts of a letter as pictures in one cell.
    /// </summary>
    private sealed record GiftsCell : ListCell<SentMailRow>
    {
        internal override double Height => 100;

        /// <summary>
        /// Builds the controls once and returns them with an action that fills them, so the view is
        /// made apart from any letter.
        /// </summary>
        internal override (Control View, Action<SentMailRow> Fill) Make()
        {
            var gifts = new WrapPanel { ItemSpacing = 6 };
            // The Viewbox scales the gifts to fit, so many of them get smaller and do not outgrow
            // the height of the cell.
            return (new Viewbox { Child = gifts, MaxHeight = Height, HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Left }, mail => GiftMailItemController.ShowAll(gifts, [.. mail.Gifts]));
        }
    }
}
