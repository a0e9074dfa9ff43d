using System.Globalization;
using System.Security.Cryptography;

namespace Velmora.Server;

/// <summary>Whether a PIN is the one that went to the address.</summary>
internal enum PinCheck
{
    Right,
    Wrong,

    /// <summary>There is none any more: it is too old, or was guessed at too often.</summary>
    Over,
}

/// <summary>The numbers by which players prove that an address is theirs. One is good for that address and for the player who asked.</summary>
internal sealed class Pins(GameServer server, Letters letters)
{
    private const int MostTries = 5;
    private static readonly TimeSpan Life = TimeSpan.FromMinutes(10);

    /// <summary>The newest of each player.</summary>
    private readonly Dictionary<string, Pin> pins = [];

    public void Send(Request request, string address)
    {
        letters.CountLetter(request, address);
        var account = request.Account;
        string number = RandomNumberGenerator.GetInt32(1_000_000).ToString("D6", CultureInfo.InvariantCulture);
        letters.Send(address, "pin", account.Read(PlayerRecords.Profile).Language, ("pin", number));
        pins[account.Id] = new(address, number, server.Time.GetTimestamp());
    }

    public PinCheck Check(Account account, string address, string number)
    {
        if (pins.GetValueOrDefault(account.Id) is not { } pin || !IsGood(pin))
        {
            return PinCheck.Over;
        }

        if (pin.Address == address && pin.Number == number)
        {
            return PinCheck.Right;
        }

        pin.Tries++;
        return PinCheck.Wrong;
    }

    public void Tidy()
    {
        foreach (var (account, pin) in pins)
        {
            if (!IsGood(pin))
            {
                pins.Remove(account);
            }
        }
    }

    private bool IsGood(Pin pin) => pin.Tries < MostTries && server.Time.GetElapsedTime(pin.Sent) < Life;

    private sealed record Pin(string Address, string Number, long Sent)
    {
        public int Tries { get; set; }
    }
}
