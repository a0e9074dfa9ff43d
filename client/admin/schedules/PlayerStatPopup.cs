/*
 * Asks for one player's statistics and shows them as lines of text, with a button that dials the
 * player's phone number. Most lines come from the tables Counts and Places, which Count turns into
 * readers of a group within the answer; the others are written out in the constructor. The last
 * line hands the phone number to Call, which sets phoneNumber and the button together. Lines first
 * calls it with an empty number, so the button stays hidden until an answer brings one.
 */
using System.Globalization;
using Avalonia.Controls;
using Avalonia.Layout;
using Velmora.Protocol;
using Velmora.Runtime;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>All that the server counts of one player.</summary>
public sealed class PlayerStatPopup : AdminText
{
    /// <summary>
    /// Each row names a caption, the group of the answer to look in and the key within that group.
    /// The same key can stand in several groups with different meanings, as PigSkin does under
    /// Currency and Guild, so the pair must be kept together.
    /// </summary>
    private static readonly (string Label, byte Group, byte Key)[] Counts =
    [
        ("currency_Coin", StatKey.Currency, Key.Coin), ("currency_Gem", StatKey.Currency, Key.Gem), ("currency_PigSkin", StatKey.Currency, Key.PigSkin),
        ("adtool_top_totalpigskin", StatKey.Currency, Key.TotalPigSkin), ("adtool_stat_turnedin", StatKey.Guild, Key.PigSkin),
        ("profile_games_txt", StatKey.Achievement, Key.BattleCount), ("adtool_stat_highest", StatKey.Achievement, Key.HighestMMR),
        ("adtool_stat_tournamentwins", StatKey.Achievement, Key.TournamentWin), ("achievement_00_name", StatKey.Achievement, Key.Vessok),
        ("achievement_01_name", StatKey.Achievement, Key.CatchPig), ("achievement_02_name", StatKey.Achievement, Key.GoWhite), ("achievement_04_name", StatKey.Achievement, Key.FirstWin),
        ("adtool_stat_gained", StatKey.Achievement, Key.GainCoin), ("adtool_top_spendgem", StatKey.Achievement, Key.SpendGem),
        ("profile_wins_txt", StatKey.Statistic, Key.WinCount), ("adtool_stat_lost", StatKey.Statistic, Key.LoseCount), ("adtool_top_mmr", StatKey.Statistic, Key.MMR),
        ("adtool_stat_rankfrom", StatKey.Statistic, Key.OldMMR), ("profile_vessok_txt", StatKey.Statistic, Key.VessokCount), ("profile_holdpig_txt", StatKey.Statistic, Key.HoldPigCount),
        ("adtool_stat_ranked", StatKey.Statistic, Key.RankBattleCount), ("adtool_stat_rankedwins", StatKey.Statistic, Key.RankWinCount),
        ("adtool_stat_rankedwhite", StatKey.Statistic, Key.RankGoWhite),
    ];

    /// <summary>How often the player came where in ranked play, by the size of the table.</summary>
    private static readonly (int Place, int Players, byte Key)[] Places =
    [
        (1, 2, Key.Rank12), (2, 2, Key.Rank22), (1, 3, Key.Rank13), (2, 3, Key.Rank23), (3, 3, Key.Rank33), (1, 4, Key.Rank14), (2, 4, Key.Rank24), (3, 4, Key.Rank34), (4, 4, Key.Rank44),
    ];

    private readonly GameButton callBtn = new() { Classes = { "small" }, Sign = "phone", HorizontalAlignment = HorizontalAlignment.Center, IsVisible = false };
    private string phoneNumber = "";

    public PlayerStatPopup()
        : base("adtool_player_stat_title")
    {
        NeedsArguments = true;
        Query = () => userUnit == null ? null : new(AdminToolCommand.GetPlayerStat) { [AdminKey.UserId] = userUnit.UserId };
        Pause = 5;
        Failure = "popup_adtool_checkinfo_fail";
        Lines = () =>
        {
            // The number that stands here is another player's: nobody can be called until the answer comes.
            Call("");
            // Lines appear in this order. A place row such as (2, 4, Rank24) fills the shared
            // caption with place 2 and players 4. For versions, rows with fewer than two elements
            // are skipped and the second element is shown. The last line has no caption and cannot
            // be static, since its reader also updates the button through Call.
            return
            [
                new("VIP", static a => a.GetCustomParameters(StatKey.Vip) is { } vip ? Vip(vip.GetInt(Key.Exp)) : null),
                .. Counts.Select(static c => Count(c.Label, c.Group, c.Key)),
                .. Places.Select(static p => Count("adtool_stat_place", StatKey.Statistic, p.Key) with { Values = [("place", p.Place), ("players", p.Players)] }),
                Count("adtool_stat_tournament", StatKey.Tournament, Key.BattleCount),
                new("adtool_stat_rated", static a => AdminLines.Of(a.GetBool(StatKey.IsRate))),
                new("adtool_news_language", static a => ChooseLanguageItemController.NameOf((SystemLanguage)a.GetInt(StatKey.Language))),
                new("adtool_stat_seen", static a => Date(a, StatKey.TsLastSeen)),
                new("adtool_stat_created", static a => Date(a, StatKey.TsCreate)),
                new("adtool_ip", static a => a.GetString(StatKey.IpAddress) ?? ""),
                new("adtool_stat_version", static a => string.Join(", ", (a.GetObjects(StatKey.Versions) ?? []).OfType<object?[]>().Where(static r => r.Length > 1).Select(static r => $"{r[1]}"))),
                new("", a => Call(a.GetCustomParameters(StatKey.Currency)?.GetCustomParameters(StatKey.PhoneNumber)?.GetString(Key.Value) ?? "")),
            ];
        };
        callBtn.Click += (_, _) => PressCall();
    }

    /// <summary>
    /// Docks the button below the text of the base class. It is added before that text because a
    /// DockPanel gives the space that is left to its last child.
    /// </summary>
    protected override Control MakeBody()
    {
        DockPanel.SetDock(callBtn, Dock.Bottom);
        return new DockPanel { VerticalSpacing = 8, Children = { callBtn, base.MakeBody() } };
    }

    /// <summary>
    /// Tells two kinds of absence apart: a group that is missing from the answer gives null, while
    /// a key that is missing from a present group gives 0 through Number.
    /// </summary>
    private static TextLine Count(string label, byte group, byte key) => new(label, a => a.GetCustomParameters(group) is { } counts ? Number(counts.Parameters.GetValueOrDefault(key)) : null);

    /// <summary>
    /// Counts may arrive as int or long, so both are matched and written with the separators of the
    /// current culture. Null or another type gives 0.
    /// </summary>
    private static string Number(object? count) => count switch
    {
        int number => number.ToString("N0", CultureInfo.CurrentCulture),
        long number => number.ToString("N0", CultureInfo.CurrentCulture),
        _ => "0",
    };

    private static string Vip(int exp) => $"{IngameManager.instance.vipConfigGame.GetVipLevelItem(exp).Level} ({Number(exp)})";

    /// <summary>
    /// The key is checked first, so that a time missing from the answer shows as a dash and is not
    /// read as a number.
    /// </summary>
    private static string Date(CustomParameter answer, byte key) => answer.ContainsKey(key) ? AdminTime.Write(answer.GetLong(key), EventClock.Server) : "-";

    /// <summary>
    /// Sets number, caption and visibility in one step, so the button cannot show one number and
    /// dial another. A text without an ASCII digit hides it. The number is returned so that the
    /// last line can use this call as its text.
    /// </summary>
    private string Call(string number)
    {
        (phoneNumber, callBtn.Content, callBtn.IsVisible) = (number, number, number.Any(char.IsAsciiDigit));
        return number;
    }

    private void PressCall() => Device.OpenUrl($"tel://{phoneNumber}");
}
