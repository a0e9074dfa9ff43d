using System.Globalization;
using System.Text.Json;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Somebody on a tournament's board.</summary>
/// <param name="Top">The place, from 0; below 0 for a player without one.</param>
public sealed record TournamentLeaderboardItem(string UserId, int Top, float EndPoint)
{
    /// <summary>What the place has won; nothing while the tournament runs.</summary>
    public Gift[] Prizes { get; init; } = [];
}

/// <summary>A board as the server has last told it: the running tournament's, or the last one's, which is asked for only once.</summary>
/// <param name="place">What the player's own place is called there.</param>
public sealed class TournamentBoard(int type, int limit, string place)
{
    private const int NoPlace = -1;
    private static readonly GiftType[] Won = [GiftType.Coin, GiftType.Gem, GiftType.PigSkin];
    private (string Player, int Season, string Date) asked = ("", 0, "");

    /// <summary>The board is final, and was loaded or is being loaded: it needn't be asked for again.</summary>
    private bool isFinal;

    public event Action? Changed;

    public IReadOnlyList<TournamentLeaderboardItem> Rows { get; private set; } = [];

    /// <summary>The player's own row, also when it isn't among the others.</summary>
    public TournamentLeaderboardItem? Mine { get; private set; }

    /// <param name="date">Of a finished tournament; empty for the running one.</param>
    public void AskPlaces(string date)
    {
        var question = (Me.UserId, Data.Tournament.Season, date);
        if (question != asked)
        {
            (asked, isFinal, Rows, Mine) = (question, false, [], new(Me.UserId, NoPlace, NoPlace));
            Changed?.Invoke();
        }

        if (isFinal)
        {
            return;
        }

        isFinal = date.Length > 0;
        LeaderBoardManager.SendRequest_GetLeaderBoard(type, 0, limit, date, getMyResult: true, packet =>
        {
            if (question != asked)
            {
                return;
            }

            if (packet is { Error: null, Content: { } content })
            {
                TakePlaces(content);
            }
            else
            {
                isFinal = false;
            }
        });
    }

    internal void TakePlaces(JsonElement content)
    {
        Rows = [.. Read(content.GetProperty("Result")).EnumerateArray().Select(Row)];
        if (Rows.FirstOrDefault(static r => r.UserId == Me.UserId) is { } listed)
        {
            Mine = listed;
        }
        else if (content.TryGetProperty("RankUser", out var told))
        {
            var own = Read(told);
            Mine = own.TryGetProperty(place, out var top) ? new(Me.UserId, (int)Number(top), (float)Number(own.GetProperty("EndPoint"))) : new(Me.UserId, NoPlace, NoPlace);
        }

        Changed?.Invoke();
    }

    private TournamentLeaderboardItem Row(JsonElement row)
    {
        // The rest of the record comes with the rows that are looked at.
        var unit = GameManager.instance.gameCache.EntryOf(row.GetProperty("UserId").GetString()!).Data!;
        unit.DisplayName = row.GetProperty("DisplayName").GetString() ?? "";
        return new(unit.UserId, (int)Number(row.GetProperty(place)), (float)Number(row.GetProperty("EndPoint")))
        {
            Prizes = [.. Won.Where(t => row.TryGetProperty(t.ToString(), out _)).Select(t => new Gift(t, int.CreateSaturating(Number(row.GetProperty(t.ToString()))))).Where(static g => g.Value > 0)],
        };
    }

    /// <summary>Parts of an answer travel as text.</summary>
    private static JsonElement Read(JsonElement part) => part.ValueKind == JsonValueKind.String ? JsonElement.Parse(part.GetString()!) : part;

    private static double Number(JsonElement number) => double.Parse(number.ToString(), CultureInfo.InvariantCulture);
}

public sealed partial class IngameManager
{
    private const int BestPlaces = 50;

    /// <summary>Of the running tournament.</summary>
    public TournamentBoard tournamentBoard { get; } = new(BoardType.Tournament, BestPlaces, "Rank");

    /// <summary>The results of the last tournament.</summary>
    public TournamentBoard lastTournamentBoard { get; } = new(BoardType.TournamentOfDate, TournamentRules.MostPlayers, "Top");
}
