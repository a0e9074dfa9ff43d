using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What makes the computer players look like people who have played for a while.</summary>
internal sealed class Wardrobe(GameServer server) : Feature(server)
{
    /// <summary>These three have a portrait from another place.</summary>
    private static readonly Dictionary<int, string> Photos = new() { [4] = "bay", [11] = "terraces", [23] = "lanterns" };

    /// <summary>How likely the frame of a player is this rare, from common to unique.</summary>
    private static readonly double[] Rarities = [0.4, 0.3, 0.16, 0.09, 0.05];

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<Outfit> Outfits =>
    [
        new("vip", (account, random) =>
        {
            // The rich are the likeliest to have spent something.
            double thrift = Math.Clamp(10 - Math.Log10(account[CurrencyType.Coin] + 1), 1, 5);
            var levels = Server.Get<Configuration>().Rows(ConfigGameType.VipLevelConfigVersion, VipLevelItem.Keys);
            account.ChangeBalance(CurrencyType.VipExp, levels[(int)(levels.Length * Math.Pow(random.NextDouble(), thrift))].TotalExp, "Outfit");
        }),
        new("frames", (account, random) =>
        {
            // The operator may have taken back all of one rarity, or every one.
            if (random.NextDouble() < 0.4 || Frames is not { Count: > 0 } frames)
            {
                return;
            }

            int[] some = [.. Chance.Pick(random, frames, static f => Rarities[f.Key])];
            int frame = some[random.Next(some.Length)];
            account.Edit(PlayerRecords.Owned).Frames.Add(frame);
            account.Edit(PlayerRecords.Profile).AvatarFrame = frame;
        }),
        new("photo", static (account, _) =>
        {
            if (Photos.TryGetValue(account.Read(ComputerPlayer.Document).Number, out string? photo))
            {
                var profile = account.Edit(PlayerRecords.Profile);
                (profile.AvatarType, profile.Avatar) = (UserAvatarType.Facebook, photo);
            }
        }),
    ];

    /// <summary>By their rarity.</summary>
    private ILookup<int, int> Frames => Server.Get<Configuration>().Read(
        ConfigGameType.AvatarFrameItemConfigVersion2,
        static document => document.Rows("Content").Where(static r => r.Bool("IsFree") != true && r.Bool("IsRepairing") != true).ToLookup(static r => r.Int("Rarity") ?? 0, static r => r.Int("Id") ?? 0));
}
