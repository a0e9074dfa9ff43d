using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The bundles that are sold one after the other for a season: a week on, three days off. How often each was bought counts for a day.</summary>
internal sealed class Bundles(GameServer server) : Feature(server)
{
    public override IReadOnlyList<Operation> Operations => [];

    public override IEnumerable<EventPlan> Events => [new(TimedEvent.SpecialBundle, TimeSpan.FromDays(7)) { Pause = TimeSpan.FromDays(3) }];

    private int Season => Server.Get<Timetable>().Current(TimedEvent.SpecialBundle)?.Number ?? 0;

    /// <summary>The login is where a new season begins for a player. Told later, the counters would be taken for a purchase.</summary>
    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        if (Refresh(account))
        {
            reply[Key.UserSpecialBundle] = OwnRecord.Parts(account, Key.UserSpecialBundle)[Key.UserSpecialBundle];
        }
    }

    /// <summary>One was bought, and opens the next.</summary>
    public void CountBundle(Account account, int id)
    {
        Refresh(account);
        var offer = account.Edit(PlayerRecords.Offer);
        if (offer.TsBundleReset <= Server.Clock.Now)
        {
            Array.Clear(offer.BoughtBundles);
            offer.TsBundleReset = Server.Clock.Tomorrow;
        }

        offer.BoughtBundles[id]++;
        offer.BundleId = Math.Max(offer.BundleId, id + 1);
    }

    /// <summary>Every player has a counter for each bundle, and begins a season with the first. False: nothing was to be done.</summary>
    private bool Refresh(Account account)
    {
        int count = Server.Get<Configuration>().Rows(ConfigGameType.ShopSpecialBundleItemConfigVersion, SpecialBundleItem.Keys).Length;
        var known = account.Read(PlayerRecords.Offer);
        if (known.BoughtBundles.Length == count && known.BundleSeason == Season)
        {
            return false;
        }

        var offer = account.Edit(PlayerRecords.Offer);
        if (offer.BundleSeason != Season)
        {
            (offer.BundleSeason, offer.BundleId, offer.BoughtBundles) = (Season, 0, []);
        }

        int[] bought = offer.BoughtBundles;
        Array.Resize(ref bought, count);
        offer.BoughtBundles = bought;
        return true;
    }
}
