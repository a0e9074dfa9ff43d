/*
 * Checks a player's emoji or throw and hands it on to the table. Send copies the checked values
 * into a new message, asks the quota, answers the sender and then calls TellTable, which also
 * writes to the hand's log. A throw goes on to room.Teasing after that. The quotas count by
 * account id, so one instance has to live on from message to message.
 */
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>An emoji, or something thrown at another player. Only what was checked goes on to the others.</summary>
internal sealed class SideMessage(TimeProvider time)
{
    /// <summary>Clients wait ten seconds, and not every message is under way equally long.</summary>
    private readonly Quota thrown = new(time, TimeSpan.FromSeconds(9.5));
    /// <summary>
    /// Apart from the throws, so an emoji does not use up the wait for a throw.
    /// </summary>
    private readonly Quota shown = new(time, TimeSpan.FromSeconds(0.25));

    public void Send(Request request, Room room, Player player)
    {
        // Values are copied key by key; whatever else the client put in stays behind.
        var message = new CustomParameter(request.Get<Dictionary<byte, object?>>(RoomKey.CustomRoomProperties));
        var clean = new Dictionary<byte, object?>
        {
            [SideMessageKey.Type] = Need<byte>(message, SideMessageKey.Type),
            [SideMessageKey.Id] = Need<short>(message, SideMessageKey.Id),
        };
        // This flag may be missing, but with a wrong type the message is refused.
        if (message.ContainsKey(SideMessageKey.IsAnimatedAvatar))
        {
            clean[SideMessageKey.IsAnimatedAvatar] = Need<bool>(message, SideMessageKey.IsAnimatedAvatar);
        }

        var type = (RPCType)message.GetByte(SideMessageKey.Type);
        switch (type)
        {
            // The set must belong to the sender. Need throws within the guard when the set is
            // missing or not a byte.
            case RPCType.UseEmoji when player.Account.Read(PlayerRecords.Owned).Emoji.Contains(Need<byte>(message, SideMessageKey.Set)):
                clean[SideMessageKey.Set] = message.GetByte(SideMessageKey.Set);
                break;
            // The target must be another player at this table; throwing at oneself fails.
            case RPCType.ThrowTomato when room.Players.Any(p => p != player && p.Account.Id == message.GetString(SideMessageKey.Target)):
                clean[SideMessageKey.Target] = message.GetString(SideMessageKey.Target);
                break;
            default:
                // Reached by unknown types, and also by known ones whose guard has failed.
                throw Request.Malformed();
        }

        // Asked after the checks, so a malformed message uses up nothing. When the quota says no,
        // nobody else hears of the message.
        if (!(type == RPCType.UseEmoji ? shown : thrown).TryUse(player.Account.Id))
        {
            request.Answer((short)RoomErrorCode.NotMyTurn);
            return;
        }

        request.Answer();
        TellTable(room, player, clean);
        if (type == RPCType.ThrowTomato)
        {
            room.Teasing.OnThrow(player, clean);
        }
    }

    /// <summary>To all who want to hear from this player.</summary>
    internal static void TellTable(Room room, Player player, Dictionary<byte, object?> message)
    {
        // Whoever has blocked the sender is left out; the log below gets the message regardless.
        foreach (var viewer in room.Everyone.Where(a => !Blocks.Has(a, player.Account)))
        {
            viewer.Raise(EventCode.OnSendRPCForRoom, new() { [RoomKey.UserId] = player.Account.Id, [RoomKey.CustomRoomProperties] = message });
        }

        room.Hand?.Log?.Message(player, message);
    }

    /// <summary>
    /// The boxed type must match exactly: an int where a short is due is refused, just like a
    /// missing key.
    /// </summary>
    private static T Need<T>(CustomParameter map, byte key) => map.Parameters.GetValueOrDefault(key) is T value ? value : throw Request.Malformed();
}
