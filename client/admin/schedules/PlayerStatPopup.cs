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
    private static readonly (string Label, byte Group, byte Key)[] Counts =
    [
        ("Coin: ", StatKey.Currency, Key.Coin), ("Gem: ", StatKey.Currency, Key.Gem), ("PigSkin: ", StatKey.Currency, Key.PigSkin), ("TotalPigSkin: ", StatKey.Currency, Key.TotalPigSkin),
        ("PigSkinTurnIn: ", StatKey.Guild, Key.PigSkin),
        ("BattleCount: ", StatKey.Achievement, Key.BattleCount), ("HighestMMR: ", StatKey.Achievement, Key.HighestMMR), ("TournamentWin: ", StatKey.Achievement, Key.TournamentWin),
        ("Vessok: ", StatKey.Achievement, Key.Vessok), ("CatchPig: ", StatKey.Achievement, Key.CatchPig), ("GoWhite: ", StatKey.Achievement, Key.GoWhite),
        ("FirstWin: ", StatKey.Achievement, Key.FirstWin), ("GainCoin: ", StatKey.Achievement, Key.GainCoin), ("SpendGem: ", StatKey.Achievement, Key.SpendGem),
        ("WinCount: ", StatKey.Statistic, Key.WinCount), ("LoseCount: ", StatKey.Statistic, Key.LoseCount), ("MMR: ", StatKey.Statistic, Key.MMR), ("OldMMR: ", StatKey.Statistic, Key.OldMMR),
        ("VessokCount: ", StatKey.Statistic, Key.VessokCount), ("HoldPigCount: ", StatKey.Statistic, Key.HoldPigCount), ("RankBattleCount: ", StatKey.Statistic, Key.RankBattleCount),
        ("RankWinCount: ", StatKey.Statistic, Key.RankWinCount), ("RankGoWhite: ", StatKey.Statistic, Key.RankGoWhite),
        ("Rank12: ", StatKey.Statistic, Key.Rank12), ("Rank22: ", StatKey.Statistic, Key.Rank22), ("Rank13: ", StatKey.Statistic, Key.Rank13), ("Rank23: ", StatKey.Statistic, Key.Rank23),
        ("Rank33: ", StatKey.Statistic, Key.Rank33), ("Rank14: ", StatKey.Statistic, Key.Rank14), ("Rank24: ", StatKey.Statistic, Key.Rank24), ("Rank34: ", StatKey.Statistic, Key.Rank34),
        ("Rank44: ", StatKey.Statistic, Key.Rank44),
        ("TournamentBattleCount: ", StatKey.Tournament, Key.BattleCount),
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
            return
            [
                new("VIP ", static a => a.GetCustomParameters(StatKey.Vip) is { } vip ? Vip(vip.GetInt(Key.Exp)) : null),
                .. Counts.Select(static c => new TextLine(c.Label, a => a.GetCustomParameters(c.Group) is { } group ? Number(group.Parameters.GetValueOrDefault(c.Key)) : null)),
                new("Rate: ", static a => $"{a.GetBool(StatKey.IsRate)}"),
                new("Language: ", static a => $"{(SystemLanguage)a.GetInt(StatKey.Language)}"),
                new("TsLastSeen: ", static a => Date(a, StatKey.TsLastSeen)),
                new("TsCreated: ", static a => Date(a, StatKey.TsCreate)),
                new("IPAddressCreate: ", static a => a.GetString(StatKey.IpAddress) ?? ""),
                new("Version: ", static a => string.Concat((a.GetObjects(StatKey.Versions) ?? []).OfType<object?[]>().Where(static r => r.Length > 1).Select(static r => $"\n{r[0]} {r[1]}"))),
                new("", a => Call(a.GetCustomParameters(StatKey.Currency)?.GetCustomParameters(StatKey.PhoneNumber)?.GetString(Key.Value) ?? "")),
            ];
        };
        callBtn.Click += (_, _) => PressCall();
    }

    protected override Control MakeBody()
    {
        DockPanel.SetDock(callBtn, Dock.Bottom);
        return new DockPanel { VerticalSpacing = 8, Children = { callBtn, base.MakeBody() } };
    }

    private static string Number(object? count) => count switch
    {
        int number => number.ToString("N0", CultureInfo.CurrentCulture),
        long number => number.ToString("N0", CultureInfo.CurrentCulture),
        _ => "0",
    };

    private static string Vip(int exp) => $"{IngameManager.instance.vipConfigGame.GetVipLevelItem(exp).Level} {Number(exp)}";

    private static string Date(CustomParameter answer, byte key) => answer.ContainsKey(key) ? AdminTime.Write(answer.GetLong(key), AdminTime.Second) : "Fail";

    private string Call(string number)
    {
        (phoneNumber, callBtn.Content, callBtn.IsVisible) = (number, number, number.Any(char.IsAsciiDigit));
        return number;
    }

    private void PressCall() => Device.OpenUrl($"tel://{phoneNumber}");
}
