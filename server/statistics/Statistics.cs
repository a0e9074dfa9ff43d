/*
 * Answers the questions of staff with figures read at the moment of asking: who is online, how
 * many accounts there are, what Tally has counted, which rooms are open, and the records of one
 * player. Short answers carry one count or a bare list of numbers, while Describe sends nested
 * maps. The outfit is the part that writes: it spreads the ranked hands of a computer player over
 * the places that Describe later reports.
 */
using Velmora.Protocol;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Tells staff how the game goes, and all about one player.</summary>
internal sealed class Statistics(GameServer server) : Feature(server)
{
    public override IReadOnlyList<Operation> Operations => [];

    /// <summary>
    /// Tally rows go out without their names, so the order of the names given here is the meaning
    /// of each number. The rarities come first, in the order of their enum values; a new one shifts
    /// all that follows. Union counts an account once even if it is both online and among the
    /// computers.
    /// </summary>
    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.GetCCUCount, r => Answer(r, Server.Online.Union(Tables.Computers.All.Where(Server.Get<Presence>().IsOnline)).Count())),
        new(AdminToolCommand.GetPlayerCount, r => Answer(r, Server.Store.First("SELECT count(*) FROM account", static r => r.GetInt32(0)))),
        new(AdminToolCommand.GetRoomStatistic, r => Answer(r, Tally.Hands, Tally.White, Tally.Plain, Tally.Beaten, Tally.Locked)),
        new(AdminToolCommand.GetCurrentRoomStatistic, CountRooms),
        new(AdminToolCommand.GetLootBoxStatistic, r => Answer(
            r, Tally.LootBoxes,
            [.. Enum.GetNames<TitleRarity>(), nameof(GiftType.Coin), nameof(GiftType.PigSkin), nameof(GiftType.Gem), Tally.OtherThing, Tally.UniqueFrame])),
        new(AdminToolCommand.GetPlayerStat, Describe),
    ];

    /// <summary>How the ranked hands ended that the computer players had behind them from the start: all at full tables.</summary>
    public override IReadOnlyList<Outfit> Outfits =>
    [
        new("places", static (account, random) =>
        {
            // RankBattle and RankWin must be set before this runs, as all that follows is derived
            // from them.
            var statistic = account.Edit(PlayerRecords.Statistic);
            int lost = statistic.RankBattle - statistic.RankWin;
            // Of the won hands 50 to 70 percent were first places, of the lost ones 40 to 60
            // percent third. With 1000 hands, 520 won and both draws at 0.5, that makes 312 first,
            // 208 second, 240 third and 240 fourth. Second and fourth are what remains, so
            // rounding loses no hand.
            int first = (int)(statistic.RankWin * (0.5 + (random.NextDouble() * 0.2))), third = (int)(lost * (0.4 + (random.NextDouble() * 0.2)));
            // The four places of a full table are the last entries of RankPlaces; the five before
            // them, for two and three players, stay 0. Reordering RankPlaces would put these
            // numbers under wrong keys.
            statistic.Places = [.. new int[StatisticRecord.RankPlaces.Length - 4], first, statistic.RankWin - first, third, lost - third];
            statistic.RankWhite = first / 100;
        }),
    ];

    private Tables Tables => Server.Get<Tables>();

    private static void Answer(Request request, int count) => request.Answer(0, new() { [AdminKey.Count] = count });

    private void Answer(Request request, string subject, params string[] names) =>
        request.Answer(0, new() { [AdminKey.Rows] = List(names.Select(name => Server.Get<Tally>().Of(subject, name))) });

    private void CountRooms(Request request)
    {
        var kinds = Tables.All.Select(static r => r.Kind).ToArray();
        // Told by position only, so the order must stay. The first number is all rooms, whatever
        // their mode.
        int[] counts =
        [
            kinds.Length,
            Of(ThirteenCardGameMode.BasicMode, true),
            Of(ThirteenCardGameMode.CardCountMode, true),
            Of(ThirteenCardGameMode.BasicMode, false),
            Of(ThirteenCardGameMode.CardCountMode, false),
            kinds.Count(static k => k.IsRank),
            kinds.Count(static k => k.IsTournament),
            Of(ThirteenCardGameMode.AnnihilationMode, true),
            Of(ThirteenCardGameMode.AnnihilationMode, false),
        ];
        request.Answer(0, new() { [AdminKey.Rows] = List(counts) });

        // Ranked and tournament rooms are left out, having counts of their own: a visible ranked
        // room in BasicMode adds to the first and sixth number, not to the second.
        int Of(ThirteenCardGameMode mode, bool isVisible) => kinds.Count(k => !k.IsRank && !k.IsTournament && k.Mode == mode && k.IsVisible == isVisible);
    }

    /// <summary>In groups, as the screen reads them.</summary>
    private void Describe(Request request)
    {
        var account = Staff.Target(request);
        var (profile, done, statistic) = (account.Read(PlayerRecords.Profile), account.Read(PlayerRecords.Achievement), account.Read(PlayerRecords.Statistic));
        var origin = Server.Get<Origins>().LastOf(account);
        // Without a known device the versions are an empty list; otherwise only what precedes the
        // first underscore of the device is told. The MMR is the real one even before the player
        // is placed, unlike what PlayerRecords tells the player. Zip pairs places with their keys
        // by index and stops at the shorter list.
        request.Answer(0, new()
        {
            [StatKey.Versions] = origin.Device == null ? [] : new object?[] { new object?[] { origin.Device.Split('_')[0], origin.Version } },
            [StatKey.IpAddress] = origin.Address ?? "",
            [StatKey.Currency] = Map(
                (Key.Coin, account[CurrencyType.Coin]), (Key.Gem, (int)account[CurrencyType.Gem]), (Key.PigSkin, (int)account[CurrencyType.PigSkin]),
                (Key.TotalPigSkin, Server.Get<TopLists>().PigSkinsOf(account)),
                (StatKey.PhoneNumber, Map((Key.Value, profile.PhoneNumber.Value)))),
            [StatKey.Achievement] = Map(
                (Key.BattleCount, done.BattleCount), (Key.HighestMMR, done.HighestMMR), (Key.TournamentWin, done.TournamentWin), (Key.Vessok, done.Vessok), (Key.CatchPig, done.CatchPig),
                (Key.GoWhite, done.GoWhite), (Key.FirstWin, done.FirstWin), (Key.GainCoin, done.GainCoin), (Key.SpendGem, done.SpendGem)),
            [StatKey.Guild] = Map((Key.PigSkin, account.Read(PlayerRecords.Quest).GuildPigSkin)),
            [StatKey.Statistic] = Map(
            [
                (Key.WinCount, statistic.Win), (Key.LoseCount, statistic.Lose), (Key.MMR, (int)account[CurrencyType.MMR]), (Key.OldMMR, statistic.OldMMR), (Key.VessokCount, statistic.Vessok),
                (Key.HoldPigCount, statistic.HoldPig), (Key.RankBattleCount, statistic.RankBattle), (Key.RankWinCount, statistic.RankWin), (Key.RankGoWhite, statistic.RankWhite),
                .. StatisticRecord.RankPlaces.Zip(statistic.Places, static (p, count) => (p.Key, (object?)count)),
            ]),
            [StatKey.Tournament] = Map((Key.BattleCount, account.Read(PlayerRecords.Tournament).BattleCount)),
            [StatKey.TsCreate] = account.TsCreate,
            [StatKey.IsRate] = profile.IsRate,
            [StatKey.Language] = origin.Language,
            [StatKey.TsLastSeen] = Server.Get<Presence>().LastSeen(account),
            [StatKey.Vip] = Map((Key.Exp, (int)account[CurrencyType.VipExp])),
        });
    }
}
