using System.Text.Json.Serialization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>What players have earned by spending and by hunting: their VIP level and their rank in the hunter guild.</summary>
public sealed class Privileges(GameServer server) : Feature(server)
{
    public override IReadOnlyList<Operation> Operations => [];

    private VipLevelItem[] VipLevels => Server.Get<Configuration>().Rows(ConfigGameType.VipLevelConfigVersion, VipLevelItem.Keys);

    public VipLevelItem VipLevelOf(Account account) => VipLevelItem.Reached(VipLevels, account[CurrencyType.VipExp]);

    /// <summary>There is no higher VIP level to reach.</summary>
    public bool HasTopVipLevel(Account account) => account[CurrencyType.VipExp] >= VipLevels[^1].TotalExp;

    public ChildHunterGuildItem HunterRankOf(Account account) => MainHunterGuildItem.RankOf(
        Server.Get<Configuration>().Build(ConfigGameType.MainHunterGuildConfigVersion2, static d => MainHunterGuildItem.Keys.Build(d.Rows("Content"))),
        account.Read(PlayerRecords.Quest).GuildPigSkin);

    /// <summary>A level may have got new extras since the player reached it: they are given now.</summary>
    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        int reached = account.Read(VipRecord.Document).Level;
        var missing = VipLevels.Where(l => l.Level <= reached).SelectMany(static l => l.Extras).Where(g => !Gifts.Has(account, g)).ToArray();
        Server.Get<Gifts>().Give(account, missing, "VipLevel");
    }

    /// <summary>VIP experience, or the pig skins turned in, have changed: pays each new VIP level once, and sets the energy limit.</summary>
    public void Update(Account account)
    {
        var levels = VipLevels;
        while (levels.ElementAtOrDefault(account.Read(VipRecord.Document).Level + 1) is { } next && next.TotalExp <= account[CurrencyType.VipExp])
        {
            int level = ++account.Edit(VipRecord.Document).Level;
            Server.Get<Gifts>().Give(account, next.Gifts.Concat(next.Extras), $"VipLevel {level}");
        }

        int limit = VipLevelItem.Reached(levels, account[CurrencyType.VipExp]).BonusMaxEnergy + HunterRankOf(account).BonusMaxEnergy;
        if (account.Read(PlayerRecords.Energy).BonusMax != limit)
        {
            account.Edit(PlayerRecords.Energy).BonusMax = limit;
            account.TellParts(Key.UserEnergy);
        }
    }
}

internal sealed class VipRecord
{
    public static readonly Document<VipRecord> Document = new("vip", ShopJson.Default.VipRecord);

    /// <summary>The highest level whose gifts the player has.</summary>
    public int Level { get; set; }
}

[JsonSerializable(typeof(VipRecord))]
internal sealed partial class ShopJson : JsonSerializerContext;
