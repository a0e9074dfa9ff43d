/*
 * Turns the mail subscription on and off through Subscribe, and takes in a mail that comes as an
 * event: ReadMail makes a MailItem of its row, and TakeMail adds that to Data.MailItems before the
 * notify check and the listeners run.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What the staff and the game write to the player.</summary>
public sealed partial class PhotonNetworkAPI
{
    public void SubscriberMail(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.SubscriberMail, onCallbackSuccess, onCallbackError, retryTime);

    public void UnsubscriberMail(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.UnsubscriberMail, onCallbackSuccess, onCallbackError, retryTime);

    private static void TakeMail(CustomParameter e)
    {
        var mail = ReadMail(e.Need<object?[]>(SocialKey.Mail));
        // A mail with an id already held is dropped whole: the held one keeps its values, and
        // nobody is told.
        if (Data.MailItems.Exists(m => m.MailId == mail.MailId))
        {
            return;
        }

        Data.MailItems.Add(mail);
        LoginPopup.CheckMailNotify();
        Data.OnUpdateMailItems?.Invoke();
    }

    /// <summary>Older mails are shorter: they hold their text as it is.</summary>
    private static MailItem ReadMail(object?[] row)
    {
        // Indexes 0 to 8 are read from every row, hence nine. Indexes 9 and 10 count only
        // together: a row of ten values is still read as an older one, not localized and replacing
        // nothing.
        WireValue.Row(row, 9);
        var mail = new MailItem
        {
            MailId = WireValue.Of<string>(row[0]),
            IsLocalization = row.Length > 10 && WireValue.Of<bool>(row[9]),
            Replaces = row.Length > 10 ? WireValue.List(row[10], WireValue.Of<string>) : [],
            UserId = WireValue.Of<string>(row[1]),
            IsRead = WireValue.Of<bool>(row[2]),
            IsDelete = WireValue.Of<bool>(row[3]),
            IsRecv = WireValue.Of<bool>(row[4]),
            TsSend = WireValue.Long(row[5]),
            Content = WireValue.Of<string>(row[6]),
            Title = WireValue.Of<string>(row[8]),
        };
        mail.Gifts.AddRange(WireValue.List(row[7], ReadReward));
        return mail;
    }
}
