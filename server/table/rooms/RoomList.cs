using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>The tables that the lobby lists.</summary>
internal sealed class RoomList(Tables tables, House house)
{
    private const int MostListed = 200;

    /// <summary>How many tables of each tab and mode are listed before the rest.</summary>
    private const int FirstOfTab = 4;

    /// <summary>A stake suits a player who could lose this many hands at it.</summary>
    private const int HandsForMeans = 50;

    public void AnswerRooms(Request request)
    {
        bool isVisible = request.Get(RoomKey.IsVisible, true);
        if (!isVisible)
        {
            // The list brings the passwords along.
            request.Require(UserRole.Administrator);
        }

        house.Show();
        long least = request.Get(RoomKey.MinCoin, 0L);
        long most = request.Get(RoomKey.MaxCoin, long.MaxValue);
        var listed = tables.All.Where(r => r.Kind.IsVisible == isVisible && r.Kind.IsOpen && r.Kind.Stake >= least && r.Kind.Stake <= most);
        var rows = Sort(listed, request.Account)
            .Skip(Math.Max(0, request.Get(RoomKey.Skip, 0)))
            .Take(Math.Clamp(request.Get(RoomKey.Limit, MostListed), 0, MostListed));
        request.Answer(0, new() { [RoomKey.Rooms] = rows.Select(static r => (object?)r.Row()).ToArray() });
    }

    /// <summary>
    /// First where the player can sit down, and there the stakes near his means. Clients take the first tables only and show them on
    /// tabs: so some of each tab and mode come before the rest.
    /// </summary>
    private IEnumerable<Room> Sort(IEnumerable<Room> listed, Account player)
    {
        double means = (player[CurrencyType.Coin] + 1.0) / HandsForMeans;
        return listed
            .OrderBy(r => r.FreeSeats == 0 || !r.CanPay(player)).ThenBy(r => Math.Abs(Math.Log(tables.Needed(r.Kind) / means)))
            .GroupBy(static r => (RankGoldTab.Of(r.Kind.Mode, r.Kind.Stake), r.Kind.Mode))
            .SelectMany(static tab => tab.Select(static (room, place) => (Room: room, IsRest: place >= FirstOfTab)))
            .OrderBy(static r => r.IsRest)
            .Select(static r => r.Room);
    }
}
