using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public sealed class ConfigTests : IDisposable
{
    private readonly Preferences before = Preferences.Current;
    private readonly World world;

    public ConfigTests()
    {
        Preferences.Current = new Preferences();
        world = new World();
        Config.UpdateConfig();
    }

    private static ConfigGame Config => IngameManager.instance.configGame;

    [AvaloniaFact]
    public void Every_rating_has_its_rank_and_none_falls_between_two()
    {
        var ranks = Config.rankItems;
        Assert.All(Enumerable.Range(0, 3100), rating =>
        {
            var rank = Config.GetCurrentRankItem(rating);
            Assert.InRange(rating, rank.MMRToFallDownToPreviousRank, rank.MMRReqToMoveUpToNextRank);
        });
        Assert.All(ranks, rank => Assert.Equal((rank.Id, rank.Id), (Array.IndexOf(ranks, rank), Config.GetCurrentRankItem(rank.BaseMMR).Id)));
        int last = ranks.Length - 1;
        Assert.Equal((0, last), (Config.GetCurrentRankItem(-1).Id, Config.GetCurrentRankItem(int.MaxValue).Id));
        Assert.Equal([0, 0, 4, last - 1, 0], new[] { 0, 1, 5, last, last + 1 }.Select(id => Config.GetLastRankItemByLevel(id).Id));
        Assert.Equal([1, 2, last, last], new[] { 0, 1, last - 1, last }.Select(id => Config.GetNextRankItemByLevel(id).Id));
    }

    public void Dispose()
    {
        world.Dispose();
        Preferences.Current = before;
    }
}
