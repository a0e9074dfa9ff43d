/*
 * Composes a letter with optional receivers, text replacements and gifts. Amount and Things add
 * the gift entries to the form, and the constructor pairs each with its GiftType; the Call
 * function gathers them into one list. PressClear is passed as the call's Done.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Writes to some players, or to all, with gifts.</summary>
public sealed class SendMailPopup : AdminForm
{
    public SendMailPopup()
        : base("adtool_send_mail")
    {
        UserIdAt = 0;
        var sender = Add(new TextEntry("adtool_mail_sender"));
        var receivers = Add(new IdsEntry("adtool_receivers") { Begins = () => Argument<string>(0) ?? "" });
        var title = Add(new TextEntry("adtool_mail_title"));
        var content = Add(new TextEntry("adtool_mail_content") { IsLong = true });
        var isLocalization = Add(new SwitchEntry("adtool_mail_localization") { Begins = static () => true });
        var replaces = Add(new TextEntry("adtool_mail_replaces"));
        (GiftType Type, NumberEntry<int> Amount)[] amounts =
        [
            (GiftType.Coin, Amount("adtool_coin")), (GiftType.Gem, Amount("adtool_gem")), (GiftType.PigSkin, Amount("adtool_pigskin")),
            (GiftType.Key, Amount("adtool_key")), (GiftType.Trophies, Amount("adtool_trophies")), (GiftType.VipCoin, Amount("adtool_vipcoin_title")),
        ];
        (GiftType Type, IdsEntry Ids)[] things = [(GiftType.AvatarFrame, Things("adtool_frames")), (GiftType.AvatarItem, Things("adtool_portraits")), (GiftType.EmojiItem, Things("adtool_emoji"))];
        HasClear = true;
        Call = () =>
        {
            // An amount becomes a gift only when something is typed, and each listed id becomes a
            // gift of its own. Coin 500 with frames 3 and 7 gives (Coin, 500), (AvatarFrame, 3)
            // and (AvatarFrame, 7).
            var gifts = amounts.Where(static a => a.Amount.Text.Length > 0).Select(static a => (a.Type, a.Amount.Value))
                .Concat(things.SelectMany(static t => t.Ids.Numbers.Select(id => (t.Type, id))));
            // Replacements are typed as pairs parted by bars: name|Ann|city gives the pair name
            // and Ann, and the odd city is dropped. An empty entry splits into a single piece, so
            // it gives no pairs. The gifts are worked out here too, as the query above is lazy
            // until ToArray.
            var letter = new Dictionary<byte, object?>
            {
                [StaffMailKey.Sender] = sender.Text,
                [StaffMailKey.Content] = content.Text,
                [StaffMailKey.Title] = title.Text,
                [StaffMailKey.IsLocalization] = isLocalization.Value,
                [StaffMailKey.Replaces] = replaces.Text.Split('|').Chunk(2).Where(static pair => pair.Length == 2).Select(static pair => (object?)new object?[] { pair[0], pair[1] }).ToArray(),
                [StaffMailKey.Gifts] = gifts.Select(static g => (object?)new object?[] { (byte)g.Item1, g.Item2 }).ToArray(),
            };
            // The receivers key is present only when something is typed, so a letter without it is
            // the one meant for all.
            if (receivers.Text.Length > 0)
            {
                letter[StaffMailKey.Receivers] = receivers.Ids;
            }

            return new(AdminToolCommand.SendMail) { [AdminKey.Mail] = letter, Asks = true, Success = SetEventPopup.Done, Failure = SetEventPopup.NotDone, Done = PressClear };
        };
    }

    private NumberEntry<int> Amount(string caption) => Add(new NumberEntry<int>(caption));

    private IdsEntry Things(string caption) => Add(new IdsEntry(caption) { IsNumbers = true });
}
