using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>An emoji, or something thrown at another player. Only what was checked goes on to the others.</summary>
internal static class SideMessage
{
    private const int UntilNextThrow = 10_000;

    public static void Send(Request request, Room room, Player player)
    {
        long now = request.Session.Server.Clock.Now;
        var message = new CustomParameter(request.Get<Dictionary<byte, object?>>(RoomKey.CustomRoomProperties));
        var clean = new Dictionary<byte, object?>
        {
            [SideMessageKey.Type] = Need<byte>(message, SideMessageKey.Type),
            [SideMessageKey.Id] = Need<short>(message, SideMessageKey.Id),
        };
        if (message.ContainsKey(SideMessageKey.IsAnimatedAvatar))
        {
            clean[SideMessageKey.IsAnimatedAvatar] = Need<bool>(message, SideMessageKey.IsAnimatedAvatar);
        }

        switch ((RPCType)message.GetByte(SideMessageKey.Type))
        {
            case RPCType.UseEmoji:
                clean[SideMessageKey.Set] = Need<byte>(message, SideMessageKey.Set);
                break;
            case RPCType.ThrowTomato when room.Players.Any(p => p != player && p.Account.Id == message.GetString(SideMessageKey.Target)):
                clean[SideMessageKey.Target] = message.GetString(SideMessageKey.Target);
                if (player.TsNextThrow > now)
                {
                    request.Answer((short)RoomErrorCode.NotMyTurn);
                    return;
                }

                player.TsNextThrow = now + UntilNextThrow;
                break;
            default:
                throw Request.Malformed();
        }

        request.Answer();
        room.Raise(EventCode.OnSendRPCForRoom, new() { [RoomKey.UserId] = player.Account.Id, [RoomKey.CustomRoomProperties] = clean });
        room.Hand?.Log.Message(player, clean);
    }

    private static T Need<T>(CustomParameter map, byte key) => map.Parameters.GetValueOrDefault(key) is T value ? value : throw Request.Malformed();
}
