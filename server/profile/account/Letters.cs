using System.Net.Mail;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// Letters to players. They lie as files in a folder, from which the operator's mail server can take them. An address gets only so many in an
/// hour, whoever asks for them.
/// </summary>
internal sealed class Letters(GameServer server)
{
    private const int MostAnHour = 10;
    private const int Vietnamese = 39;
    private static readonly TimeSpan Hour = TimeSpan.FromHours(1);

    private readonly Dictionary<string, List<long>> sent = [];

    /// <summary>Refuses the operation when the address has got enough for now.</summary>
    public void Require(string address)
    {
        if (sent.GetValueOrDefault(address)?.Count(IsFresh) >= MostAnHour)
        {
            throw new RefusedException((short)VerifyEmailErrorCode.TooManyLetters);
        }
    }

    /// <param name="letter">Its name in content/letter: the first line is the subject.</param>
    /// <param name="language">As the client numbers them.</param>
    public void Send(string address, string letter, int language, params ReadOnlySpan<(string Name, string Value)> values)
    {
        string file = $"{letter}-{(language is Vietnamese or 0 ? "vi" : "en")}.txt";
        string text = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", "letter", file));
        foreach (var (name, value) in values)
        {
            text = text.Replace($"${name}", value, StringComparison.Ordinal);
        }

        string[] parts = text.Split('\n', 2);
        using var message = new MailMessage("Velmora <support@velmora.example>", address, parts[0], parts[1].Trim()) { BodyTransferEncoding = System.Net.Mime.TransferEncoding.EightBit };
        using var post = new SmtpClient
        {
            DeliveryMethod = SmtpDeliveryMethod.SpecifiedPickupDirectory,
            DeliveryFormat = SmtpDeliveryFormat.International,
            PickupDirectoryLocation = server.Settings.MailFolder,
        };
        post.Send(message);
        if (!sent.TryGetValue(address, out var times))
        {
            sent[address] = times = [];
        }

        times.Add(server.Time.GetTimestamp());
    }

    /// <summary>Forgets what was sent long ago.</summary>
    public void Tidy()
    {
        foreach (var (address, times) in sent)
        {
            if (!times.Exists(IsFresh))
            {
                sent.Remove(address);
            }
        }
    }

    private bool IsFresh(long time) => server.Time.GetElapsedTime(time) < Hour;
}
