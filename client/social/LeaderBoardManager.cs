using System.Globalization;
using System.Text.Json;
using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// Asks for boards, by their <see cref="BoardType"/>. Those that several screens show go into <see cref="DataCenter"/>; the others are read
/// by whoever asked.
/// </summary>
public sealed class LeaderBoardManager
{
    /// <summary>The place of a player who has none. It and all above are shown without a number, whether a board counts from 0 or from 1.</summary>
    internal const int NoRank = 1000;
    private const string TrophySign = "object/trophy.webp";

    /// <summary>The first place, from 0, of each band of ranks, and its picture.</summary>
    internal static readonly (int From, string Picture)[] Bands =
    [
        (0, "object/medal-gold.webp"), (1, "object/medal-silver.webp"), (2, "object/medal-bronze.webp"), (3, "object/crown.webp"),
        (10, "object/rosette.webp"), (25, "object/medal-military.webp"), (50, "object/ribbon.webp"), (100, ""),
    ];

    private static readonly int[] Silent = [BoardType.Coin, BoardType.MMR, BoardType.Tournament, BoardType.Standing, BoardType.TrophyTop, BoardType.GiftingTop];

    private readonly Dictionary<int, List<Action<AWSManager.Packet?>>> dicCallbackGetLeaderBoard = [];

    /// <summary>Boards whose answer is still to come, each as often as it was asked for.</summary>
    private readonly List<int> underWay = [];

    /// <summary>The last answer of each board.</summary>
    private readonly Dictionary<int, AWSManager.Packet> responseLeaderBoardData = [];

    public LeaderBoardManager() => AWSManager.Instance.AddOperationListener("GetLeaderBoard", ResponseData);

    /// <param name="callback">Called once, after the board was taken in; without an answer when there is none.</param>
    public static void SendRequest_GetLeaderBoard(int type, int skip, int limit, string? date, bool getMyResult, Action<AWSManager.Packet?>? callback = null)
    {
        var manager = IngameManager.instance.leaderBoardManager;
        if (callback != null)
        {
            (manager.dicCallbackGetLeaderBoard.TryGetValue(type, out var waiting) ? waiting : manager.dicCallbackGetLeaderBoard[type] = []).Add(callback);
        }

        Loop.Current.Enter(async () => await manager.SendRequestGetLeaderBoard(type, skip, limit, date, getMyResult, !Silent.Contains(type)));
    }

    private async Task SendRequestGetLeaderBoard(int type, int skip, int limit, string? date, bool getMyResult, bool isShowLoading)
    {
        bool isSent = true;
        underWay.Add(type);
        try
        {
            // The board of the running tournament is only asked for after it has changed, so a repeated request is no double tap.
            int window = type == BoardType.Tournament ? DoubleTaps.NoWindow : DoubleTaps.UsualWindow;
            string answer = await AWSManager.Instance.SendRequestAsync($"GetLeaderBoard/{Data.applicationUser.UserId}", Question(type, skip, limit, date, getMyResult), isShowLoading, delayNextRequestTime: window);
            isSent = answer.Length > 0;
        }
        catch (HttpRequestException e)
        {
            Log.Warn($"Board {type}: {e.Message}");
        }
        finally
        {
            underWay.Remove(type);
        }

        // If the answer came, nobody waits any more. A request that was not sent, because the same went out a moment ago, is answered from memory.
        if (!underWay.Contains(type))
        {
            Answer(type, isSent ? null : responseLeaderBoardData.GetValueOrDefault(type));
        }
    }

    private static string Question(int type, int skip, int limit, string? date, bool getMyResult)
    {
        using var text = new MemoryStream();
        using (var json = new Utf8JsonWriter(text))
        {
            json.WriteStartObject();
            json.WriteString("type", type.ToString(CultureInfo.InvariantCulture));
            json.WriteString("skip", skip.ToString(CultureInfo.InvariantCulture));
            json.WriteString("limit", limit.ToString(CultureInfo.InvariantCulture));
            json.WriteString("date", date);
            json.WriteString("GetMyResult", getMyResult.ToString());
            json.WriteEndObject();
        }

        return System.Text.Encoding.UTF8.GetString(text.GetBuffer(), 0, (int)text.Length);
    }

    private static int? TypeOf(AWSManager.Packet packet) =>
        packet.Content is { } content && content.TryGetProperty("LeaderBoard", out var type) && int.TryParse(type.GetString(), CultureInfo.InvariantCulture, out int number) ? number : null;

    private void ResponseData(AWSManager.Packet packet)
    {
        if (TypeOf(packet) is not { } type)
        {
            return;
        }

        responseLeaderBoardData[type] = packet;
        var content = packet.Content!.Value;
        switch (type)
        {
            case BoardType.Coin or BoardType.MMR:
                ReadMainBoard((LeaderboardType)type, content);
                break;
            case BoardType.Standing:
                ReadStanding(content);
                break;
            case BoardType.Trophy or BoardType.TrophyTop:
                ReadTop(content, Data.TrophiesMemberDic, Data.MineTrophiesMember, Content.Picture(TrophySign));
                Data.OnUpdateTrophiesMemberDic?.Invoke();
                break;
            case BoardType.GiftingTop:
                ReadTop(content, Data.GiftingMemberDic, Data.MineGiftingMember, null);
                Data.OnUpdateGiftingMemberDic?.Invoke();
                break;
        }

        Answer(type, packet);
    }

    /// <summary>Calls only those who wait for this board.</summary>
    private void Answer(int type, AWSManager.Packet? packet)
    {
        if (dicCallbackGetLeaderBoard.Remove(type, out var waiting))
        {
            waiting.ForEach(callback => callback(packet));
        }
    }

    private static void ReadMainBoard(LeaderboardType type, JsonElement content)
    {
        LeaderboardItem[] rows = [.. Rows(content).Select((row, i) => Row(row, i, row.GetProperty("Special").GetInt64()))];
        var mine = Row(content, Number(content, "RankUser"), Number(content, "Currency"));
        var board = Data.mainLeaderboardItemDic.TryGetValue(type, out var held) ? held : Data.mainLeaderboardItemDic[type] = new();
        board.mineLeaderboardItem = mine;
        board.leaderboardItems.Clear();
        board.leaderboardItems.AddRange(rows);

        LeaderboardItem Row(JsonElement json, long place, long special)
        {
            var unit = GameManager.instance.gameCache.EntryOf(Text(json, "UserId")).Data!;
            unit.DisplayName = Text(json, "DisplayName");
            if (type == LeaderboardType.Coin && unit.UserId != Data.applicationUser.UserId)
            {
                unit.UserCurrency.Coin = special;
            }

            return new() { UserId = unit.UserId, UserUnit = unit, RankId = (int)place + 1, LeaderboardType = type, Special = special };
        }
    }

    private static void ReadStanding(JsonElement content)
    {
        Data.MMRMemberDic.Clear();
        foreach (var row in Rows(content))
        {
            var member = new MMRMember { UserId = Text(row, "UserId"), RankId = row.GetProperty("RankId").GetByte(), OldMMR = row.GetProperty("OldMMR").GetInt32() };
            member.MMR = row.TryGetProperty("MMR", out var rating) ? rating.GetInt32() : 0;
            Data.MMRMemberDic.TryAdd(member.UserId, member);
        }

        Data.OnUpdateMMRMemberDic?.Invoke();
    }

    private static void ReadTop(JsonElement content, Dictionary<string, SocialTopItem> board, SocialTopItem mine, Bitmap? sign)
    {
        board.Clear();
        (mine.UserId, mine.Score, mine.Rank, mine.SubIconSpr) = (Data.applicationUser.UserId, 0, NoRank, sign);
        if (content.TryGetProperty("RankUser", out var own) && own.GetString() is { Length: > 0 } text)
        {
            using var json = JsonDocument.Parse(text);
            (mine.Rank, mine.Score) = (json.RootElement.GetProperty("RankId").GetInt32(), json.RootElement.GetProperty("Score").GetInt32());
        }

        foreach (var (place, row) in Rows(content).Index())
        {
            var unit = GameManager.instance.gameCache.EntryOf(Text(row, "UserId")).Data!;

            // The rest of the record comes with the rows that are looked at.
            unit.DisplayName = row.TryGetProperty("DisplayName", out var name) ? name.GetString() ?? "" : unit.DisplayName;
            var item = new SocialTopItem { UserId = unit.UserId, UserUnit = unit, Rank = place, Score = row.GetProperty("Score").GetInt32(), SubIconSpr = sign, IconSpr = PictureOf(place) };
            if (board.TryAdd(item.UserId, item) && item.UserId == mine.UserId)
            {
                (mine.Rank, mine.Score) = (item.Rank, item.Score);
            }
        }

        mine.IconSpr = PictureOf(mine.Rank);
    }

    /// <summary>A row of a board that only one screen shows.</summary>
    /// <param name="place">From 0.</param>
    internal static SocialTopItem Row(string userId, int place, int score) =>
        new() { UserId = userId, UserUnit = Api.GetUserUnitFromUserId(userId), Rank = place, Score = score, IconSpr = PictureOf(place) };

    /// <summary>Gives the rows of a board their places anew, after a score has changed.</summary>
    internal static void Rank(IEnumerable<SocialTopItem> rows)
    {
        foreach (var (place, row) in rows.OrderByDescending(static row => row.Score).ThenBy(static row => row.Rank).ToArray().Index())
        {
            (row.Rank, row.IconSpr) = (place, PictureOf(place));
        }
    }

    private static Bitmap? PictureOf(int rank) => Bands.LastOrDefault(b => b.From <= rank).Picture is { Length: > 0 } picture ? Content.Picture(picture) : null;

    /// <summary>The rows travel as text within the answer.</summary>
    private static JsonElement[] Rows(JsonElement content) => [.. JsonDocument.Parse(Text(content, "Result")).RootElement.EnumerateArray()];

    private static string Text(JsonElement json, string name) => json.GetProperty(name).GetString() ?? "";

    private static long Number(JsonElement json, string name) => long.Parse(Text(json, name), CultureInfo.InvariantCulture);
}

public sealed partial class IngameManager
{
    public LeaderBoardManager leaderBoardManager { get; } = new();
}
