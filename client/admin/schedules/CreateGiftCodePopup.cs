/*
 * Collects a gift code's text, number of uses, type, rewards and life span, and sends them as one
 * nested dictionary with the reason beside it. The entries are locals that the Call function
 * captures, so their values are read when the call is made and not when the form is built.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Makes codes that bring players something: one that is typed in, for so many players, or so many for one player each.</summary>
public sealed class CreateGiftCodePopup : AdminForm
{
    /// <summary>
    /// In milliseconds: 30 days of 86,400,000 each. It is a long because the number is beyond the
    /// largest int, 2,147,483,647.
    /// </summary>
    private const long UsualLife = 2_592_000_000;

    public CreateGiftCodePopup()
        : base("adtool_create_giftcode")
    {
        var code = Add(new TextEntry("adtool_giftcode"));
        var count = Add(new NumberEntry<int>("adtool_giftcode_count") { IsNeeded = true, Rule = static n => n == 0 ? "adtool_error_positive" : null });
        var type = Add(new NumberEntry<int>("adtool_giftcode_type"));
        var coin = Add(new NumberEntry<int>("adtool_coin"));
        var gem = Add(new NumberEntry<int>("adtool_gem"));
        var pigSkin = Add(new NumberEntry<int>("adtool_pigskin"));
        var start = Add(new TimeEntry("adtool_start") { Empty = static () => Data.CurrentMillitime });
        // An empty end is worked out from the start entry at the moment it is asked for, so a
        // typed start moves the end too: it falls 30 days after that start, not 30 days after now.
        var end = Add(new TimeEntry("adtool_giftcode_end") { Empty = () => start.Value + UsualLife });
        var reason = Add(new TextEntry("adtool_reason") { IsLong = true });
        HasClear = true;
        Call = () => new(AdminToolCommand.CreateGiftCode)
        {
            [AdminKey.GiftCode] = new Dictionary<byte, object?>
            {
                [GiftCodeKey.Code] = code.Text,
                [GiftCodeKey.Type] = type.Value,
                [GiftCodeKey.Start] = start.Value,
                [GiftCodeKey.End] = end.Value,
                [GiftCodeKey.Coin] = coin.Value,
                [GiftCodeKey.Gem] = gem.Value,
                [GiftCodeKey.PigSkin] = pigSkin.Value,
                [GiftCodeKey.Count] = count.Value,
            },
            [AdminKey.Reason] = reason.Text,
            Asks = true,
            Success = SetEventPopup.Done,
            Failure = SetEventPopup.NotDone,
        };
    }
}
