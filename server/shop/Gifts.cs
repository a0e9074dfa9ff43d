using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Gives players whatever they win, buy or are sent. What the answer must then hold lies in <see cref="Account.Changes"/>.</summary>
public sealed class Gifts(GameServer server) : Feature(server)
{
    /// <summary>Given again and again, energy would end below 0.</summary>
    private const int MostEnergy = 1_000_000_000;

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands => ShopConsole.Of(Server);

    /// <summary>The player has this portrait, frame, badge or set of emoji.</summary>
    public static bool Has(Account account, Gift gift) => ThingsOf(account.Read(PlayerRecords.Owned), gift._GiftType).Owned.Contains(gift.Value);

    /// <summary>It can be given: an amount above 0, or a thing that there is.</summary>
    public bool Exists(Gift gift) => CatalogueOf(gift._GiftType) == null ? gift._GiftType.Currency() != null && gift.Value > 0 : IsThere(gift, static _ => true);

    /// <summary>The operator has taken the thing back for now: whoever got it could not choose it.</summary>
    public bool IsWithdrawn(Gift gift) => IsThere(gift, static r => r.Bool("IsRepairing") == true);

    /// <summary>
    /// Gives all of it. An amount of 0 or less is none. A thing that the player has already stays as it is: who pays for a second
    /// one in another way asks <see cref="Has"/> first.
    /// </summary>
    /// <param name="reason">For the log: what for, as "Mail 17".</param>
    /// <param name="by">Who of the staff does it.</param>
    public void Give(Account account, IEnumerable<Gift> gifts, string reason, Account? by = null)
    {
        foreach (var gift in gifts)
        {
            if (gift._GiftType.Currency() is { } currency)
            {
                AddCurrency(account, currency, Math.Max(0, gift.Value), reason, by);
            }
            else if (gift.Value >= 0)
            {
                var (owned, part) = ThingsOf(account.Edit(PlayerRecords.Owned), gift._GiftType);
                Note(account, gift._GiftType.ToString(), owned.Add(gift.Value), gift.Value, reason, part, by);
            }
        }
    }

    /// <summary>Gives a table set, which no reward names by number.</summary>
    public void GiveTableSet(Account account, string id, string reason) =>
        Note(account, id, account.Edit(PlayerRecords.Owned).TableSets.Add(id), 0, reason, Key.TableSet);

    /// <summary>Changes a balance, with all that follows from it. Energy comes on top of what refills by itself.</summary>
    /// <param name="by">Who of the staff does it.</param>
    public void AddCurrency(Account account, CurrencyType currency, long amount, string reason, Account? by = null)
    {
        if (currency == CurrencyType.Energy)
        {
            var energy = account.Edit(PlayerRecords.Energy);
            energy.Bonus = (int)Math.Min(energy.Bonus + amount, MostEnergy);
            Server.Accounts.Log(account, currency.ToString(), amount, energy.Bonus, reason, by);
            account.TellParts(Key.UserEnergy);
            return;
        }

        if (currency == CurrencyType.EventItem)
        {
            // What the last season has left must not take them along when it goes.
            Server.Get<EventItems>().Refresh(account);
        }

        if (account.ChangeBalance(currency, amount, reason, by) == 0)
        {
            return;
        }

        account.TellParts(OwnRecord.PartOf(currency));
        if (currency == CurrencyType.VipExp)
        {
            Server.Get<Privileges>().Update(account);
        }
        else if (currency == CurrencyType.EventItem && amount > 0)
        {
            Server.Get<EventItems>().CountItems(account, amount);
        }
    }

    private static ConfigGameType? CatalogueOf(GiftType type) => type switch
    {
        GiftType.AvatarItem => ConfigGameType.SelectAvatarItemConfigVersion2,
        GiftType.AvatarFrame => ConfigGameType.AvatarFrameItemConfigVersion2,
        GiftType.Badge => ConfigGameType.BadgeItemConfigVersion2,
        GiftType.EmojiItem => ConfigGameType.SetEmojiItemConfigVersion,
        _ => null,
    };

    private bool IsThere(Gift thing, Func<ConfigJson, bool> isMeant) =>
        CatalogueOf(thing._GiftType) is { } catalogue && Server.Get<Configuration>().Read(catalogue, d => d.Rows("Content").Any(r => r.Int("Id") == thing.Value && isMeant(r)));

    private static (SortedSet<int> Owned, byte Part) ThingsOf(OwnedRecord owned, GiftType type) => type switch
    {
        GiftType.AvatarItem => (owned.Portraits, Key.UserSelectAvatarItemJson),
        GiftType.EmojiItem => (owned.Emoji, Key.OwnedEmoji),
        GiftType.AvatarFrame => (owned.Frames, Key.UserAvatarFrameItemJson),
        GiftType.Badge => (owned.Badges, Key.OwnedBadges),
        _ => throw new ArgumentOutOfRangeException(nameof(type), type, "That is nothing to own."),
    };

    private void Note(Account account, string what, bool isNew, int id, string reason, byte part, Account? by = null)
    {
        Server.Accounts.Log(account, what, isNew ? 1 : 0, id, reason, by);
        account.TellParts(part);
    }
}
