using System.Net.Mail;
using System.Text;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// Letters to players. They lie as files in a folder, from which the operator's mail server can take them. In an hour an address gets only so
/// many, whoever asks for them, and only so many are sent for a player and for all who come from one place.
/// </summary>
internal sealed class Letters(GameServer server)
{
    private const int MostToOne = 10;
    private const int MostForPlayer = 10;
    private const int MostForPlace = 50;
    private static readonly TimeSpan Hour = TimeSpan.FromHours(1);

    private readonly Quota toAddress = new(server.Time, MostToOne, Hour);
    private readonly Quota forPlayer = new(server.Time, MostForPlayer, Hour);
    private readonly Quota forPlace = new(server.Time, MostForPlace, Hour);

    /// <summary>Counts a letter that is asked for; refuses the operation when there were enough for now.</summary>
    public void CountLetter(Request request, string address)
    {
        if (!Quota.TryUse((toAddress, address), (forPlayer, request.Account.Id), (forPlace, Quota.PlaceOf(request.Session.Address))))
        {
            throw new RefusedException((short)VerifyEmailErrorCode.TooManyLetters);
        }
    }

    /// <param name="letter">Its name in content/letter: the first line is the subject.</param>
    /// <param name="language">A <see cref="SystemLanguage"/>, or 0 where none is known.</param>
    public void Send(string address, string letter, int language, params ReadOnlySpan<(string Name, string Value)> values)
    {
        string file = $"{letter}-{(language is (int)SystemLanguage.Vietnamese or 0 ? "vi" : "en")}.txt";
        string text = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", "letter", file));
        foreach (var (name, value) in values)
        {
            text = text.Replace($"${name}", value, StringComparison.Ordinal);
        }

        string[] parts = text.Split('\n', 2);
        using var message = new MailMessage($"Velmora <{server.Settings.SupportAddress}>", address, parts[0], parts[1].Trim()) { BodyTransferEncoding = System.Net.Mime.TransferEncoding.EightBit };
        using var post = new SmtpClient
        {
            DeliveryMethod = SmtpDeliveryMethod.SpecifiedPickupDirectory,

            // Most receivers refuse other letters than ASCII in the head. Only a player whose own address has some can get them.
            DeliveryFormat = Ascii.IsValid(message.To[0].User) ? SmtpDeliveryFormat.SevenBit : SmtpDeliveryFormat.International,
            PickupDirectoryLocation = server.Settings.MailFolder,
        };
        post.Send(message);
    }
}
