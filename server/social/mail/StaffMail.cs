/*
 * Turns one staff request into a single letter and hands it to Mail, for named players or for
 * everybody. Send reads and builds everything first and then judges it in one check. Only after
 * that does it send, log and answer, so a refused request has sent nothing.
 */
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Letters that staff write. All of it is right, or nobody gets one.</summary>
internal static class StaffMail
{
    /// <summary>Why a player has what came with such a letter. The log puts the letter's number behind it.</summary>
    public const string Reason = "StaffMail";

    private const int LongestTitle = 200;
    private const int LongestContent = 5000;
    private const int MostGifts = 50;

    public static void Send(Request request, GameServer server)
    {
        request.Enter(AdminKey.Mail);
        string sender = request.Get(StaffMailKey.Sender, "").Trim();
        var receivers = Staff.Targets(request, request.Get<string[]>(StaffMailKey.Receivers, []));
        var by = sender.Length == 0 ? null : server.Accounts.Find(sender);
        // The byte becomes a GiftType unchecked here; Gifts.Exists in the check below decides
        // whether each gift can be given.
        Gift[] gifts = [.. request.Get<object?[]>(StaffMailKey.Gifts).Select(static g => g is object?[] and [byte type, int value] ? new Gift((GiftType)type, value) : throw Request.Malformed())];
        var letter = new Letter(request.Text(StaffMailKey.Title, LongestTitle), request.Text(StaffMailKey.Content, LongestContent), Reason)
        {
            IsPlain = !request.Get<bool>(StaffMailKey.IsLocalization),
            Replaces = [.. request.Get<object?[]>(StaffMailKey.Replaces, []).Select(static r => r is object?[] and [string name, string text] ? (name, text) : throw Request.Malformed())],
            Gifts = gifts,
            By = by,
            MadeBy = request.Account,
        };

        // Nobody writes in the name of a player, or of somebody stronger.
        bool isSender = sender.Length == 0 || (by is { Role: < UserRole.User } && by.Role >= request.Account.Role);
        // One null among the receivers refuses the whole letter. No receivers means everybody, but
        // only when the request lacks that field: a list that is there and empty is refused, lest
        // it reach all players.
        bool isKnown = !receivers.Contains(null) && (receivers.Length > 0 || !request.Has(StaffMailKey.Receivers));
        bool isEmpty = letter.Title.Length + letter.Content.Length + gifts.Length == 0;
        if (!isSender || !isKnown || isEmpty || gifts.Length > MostGifts || !gifts.All(server.Get<Gifts>().Exists))
        {
            throw Staff.Invalid();
        }

        if (receivers.Length == 0)
        {
            server.Get<Mail>().SendToAll(letter);
        }
        else
        {
            server.Get<Mail>().Send(letter, receivers!);
        }

        // Logged under the first receiver, or under the staff member when the letter went to
        // everybody; the count is then 0.
        server.Accounts.Log(receivers.FirstOrDefault() ?? request.Account, "Mail", 0, receivers.Length, letter.Title, request.Account);
        request.Answer();
    }
}
