/*
 * Lets players find event items during a season, exchange them for limited offers, and receive
 * prizes by mail according to their place. LookForItems and the console command add items to the
 * balance, while CountItems raises the season total that the board ranks. Exchange spends only the
 * balance, so buying gifts costs nobody a place. Refresh fits the stored record to the current
 * season, day and list of offers; it runs at login, each minute for those online, and before an
 * exchange. The computer players are moved along in the same minute step.
 */
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>During a season players find things while they play and exchange them for gifts. Who finds most is paid at its end.</summary>
internal sealed class EventItems(GameServer server) : Feature(server)
{
    /// <summary>One play in so many finds something.</summary>
    private const int Rarity = 18;
    /// <summary>
    /// Finds are 1, 2 or 3 items with equal chance, 2 on average. At one find in 18 looks, a look
    /// brings about 0.11 items.
    /// </summary>
    private const int Most = 3;

    /// <summary>What a player finds on average.</summary>
    private const double ItemsAHand = 0.5;

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.ReceiveEventItemGift, Exchange)];

    public override IEnumerable<EventPlan> Events =>
    [
        new(TimedEvent.EventItem, TimeSpan.FromDays(9))
        {
            // Places is taken from the last prize row, so the rows have to be in ascending order
            // of LastPlace: rows ending at 3, 10 and 50 give 50. No rows give 0.
            Announced = TimeSpan.FromHours(12), Ended = TimeSpan.FromHours(12), Places = Prizes.LastOrDefault()?.LastPlace ?? 0, Pay = Pay,
            Tell = (_, info) => (info[SeasonKey.EventNameKey], info[SeasonKey.EventItemNameKey]) = (
                Season is { NameKey.Length: > 0 } named ? named.NameKey : "event_item_season",
                Season is { ItemNameKey.Length: > 0 } item ? item.ItemNameKey : "event_item_name"),
            Changed = _ => OnMinute(),
        },
    ];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands => [new("items PLAYER N", "let a player find so many event items", Find)];

    /// <summary>
    /// Prizes and Offers are built from the configuration at each access, so a method that needs
    /// several looks at one list keeps it in a local.
    /// </summary>
    private EventItemAnnouncementRewardItem[] Prizes => ReadSeason(static s => EventItemAnnouncementRewardItem.Keys.Build(s.Rows("RewardVer2s")));
    private RewardEventItem[] Offers => ReadSeason(static s => RewardEventItem.Keys.Build(s.Rows("Rewards")));
    private Season? Season => Server.Get<Timetable>().Current(TimedEvent.EventItem);

    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        // Comes before the reply is filled, or the player would see the counts of an earlier day
        // or season.
        Refresh(account);
        reply[Key.UserEventItem] = OwnRecord.Parts(account, Key.UserEventItem)[Key.UserEventItem];
    }

    public override void OnMinute()
    {
        // Also reached through Changed, so those online get their new season without waiting for
        // the next minute.
        RefreshAll();
        Company.Collect(Server, TimedEvent.EventItem, ItemsAHand);
    }

    /// <summary>The player has laid cards: now and then there is something under them.</summary>
    public void LookForItems(Account account)
    {
        if (Season is { Phase: EventPhase.Running, IsRepairing: false } && Server.Random.Next(Rarity) == 0)
        {
            Server.Get<Gifts>().AddCurrency(account, CurrencyType.EventItem, Server.Random.Next(1, Most + 1), "Found");
        }
    }

    /// <summary>The player has got more items, wherever they come from. Until the season ends they count for its places.</summary>
    public void CountItems(Account account, long items)
    {
        // Relies on the order of EventPhase: each phase declared before Ended counts. Without a
        // season the pattern fails and nothing is counted.
        if (Season is { Phase: < EventPhase.Ended })
        {
            var record = account.Edit(PlayerRecords.EventItem);
            // The sum is a long and is capped before the cast: 2,147,483,000 plus 1,000 becomes
            // 2,147,483,647 instead of turning negative.
            record.TotalItem = (int)Math.Min(int.MaxValue, record.TotalItem + items);
            record.ItemToday = (int)Math.Min(int.MaxValue, record.ItemToday + items);
            // The board is given the new total, not the gain.
            Server.Get<Timetable>().Board(TimedEvent.EventItem).Reach(account, record.TotalItem);
        }
    }

    private string? Find(string[] words)
    {
        // A wrong number of words, an unknown player, or a count that is no number or below 1
        // gives null, and nothing changes.
        if (words is not [var who, var count] || Server.Accounts.Find(who) is not { } account || !int.TryParse(count, out int items) || items < 1)
        {
            return null;
        }

        Server.Get<Gifts>().AddCurrency(account, CurrencyType.EventItem, items, "Found");
        return $"{account.DisplayName}: {account[CurrencyType.EventItem]} items";
    }

    /// <summary>
    /// The last row of Content is the season in use, so the table needs at least one row.
    /// </summary>
    private T ReadSeason<T>(Func<ConfigJson, T> read) => Server.Get<Configuration>().Read(ConfigGameType.EventItemSeasonFinalConfigVersion, d => read(d.Rows("Content")[^1]));

    private void RefreshAll() => Server.Each(Server.Online, Refresh);

    /// <summary>A new season takes all items away, and a new day brings back the offers that can be had again.</summary>
    internal void Refresh(Account account)
    {
        var (known, season, offers) = (account.Read(PlayerRecords.EventItem), Season?.Number ?? 0, Offers);
        bool isNewSeason = known.Season != season;
        // Nothing to do if season, day and number of offers still fit, and no offer has come into
        // the player's possession while its count is below Max. That last case arises when the
        // thing was got elsewhere.
        if (!isNewSeason && known.ItemRewards.Length == offers.Length && Server.Clock.Now < known.TsItemReset
            && !offers.Where((offer, i) => known.ItemRewards[i] < offer.Max && offer.IsOwnedBy(account)).Any())
        {
            return;
        }

        var record = account.Edit(PlayerRecords.EventItem);
        if (isNewSeason)
        {
            // Takes exactly what is left, so the balance starts the season at 0. The emptied
            // ItemRewards make each count below start at 0 too, except for things already owned.
            account.ChangeBalance(CurrencyType.EventItem, -account[CurrencyType.EventItem], "NewSeason");
            (record.Season, record.TotalItem, record.ItemRewards) = (season, 0, []);
        }

        record.ItemToday = isNewSeason || Server.Clock.Now >= record.TsItemReset ? 0 : record.ItemToday;
        // With Max 5, an owned thing shows 5 and is used up; a consumable goes back to 0 once the
        // reset time has passed; others keep their count, and an added row starts at 0. Counts are
        // matched by position, not by id, so reordering offers during a season would hand counts
        // to the wrong ones.
        record.ItemRewards =
        [
            .. offers.Select((offer, i) =>
                offer.IsOwnedBy(account) ? offer.Max
                : offer.Type == RewardUserEventItemType.Consumable && Server.Clock.Now >= record.TsItemReset ? 0
                : record.ItemRewards.ElementAtOrDefault(i)),
        ];
        // Set only now, because the steps above compare the clock with the old reset time.
        record.TsItemReset = Server.Clock.Tomorrow;
        account.TellParts(Key.UserEventItem);
    }

    private void Exchange(Request request)
    {
        var (account, id, offers) = (request.Account, request.Get<int>(Key.ChildId), Offers);
        // Ensures that ItemRewards has an entry for each offer, which the indexing by place below
        // depends on.
        Refresh(account);
        int place = Array.FindIndex(offers, o => o.Id == id);
        // Exchanges stay open in the Ended phase, when LookForItems brings nothing any more. The
        // test for place < 0 has to stand before the uses of offers[place], as an unknown id gives
        // -1.
        if (Season is not { Phase: EventPhase.Running or EventPhase.Ended, IsRepairing: false } || place < 0 || offers[place].IsOwnedBy(account) || Server.Get<Gifts>().IsWithdrawn(offers[place].Gift)
            || account.Read(PlayerRecords.EventItem).ItemRewards[place] >= offers[place].Max)
        {
            throw new RefusedException((short)EventItemErrorCode.Limit);
        }

        var offer = offers[place];
        // The payment comes after all other checks, so a refusal for Limit costs no items.
        if (!account.Pay(CurrencyType.EventItem, offer.ValueToDone, $"EventItem {id}"))
        {
            throw new RefusedException((short)EventItemErrorCode.UserNotEnoughtItem);
        }

        account.Edit(PlayerRecords.EventItem).ItemRewards[place]++;
        Server.Get<Gifts>().Give(account, [offer.Gift], $"EventItem {id}");
        account.TellParts(Key.UserEventItem);
        request.Answer(0, account.Changes.ToFly());
    }

    private void Pay(Account account, EventPlace place)
    {
        // Place counts from 0 and LastPlace from 1: a LastPlace of 3 covers places 0, 1 and 2,
        // shown in the mail as 1 to 3. The first row that fits wins, and who is beyond the last
        // row gets no mail.
        if (Array.Find(Prizes, p => place.Place < p.LastPlace) is { } prize)
        {
            Server.Get<Mail>().Send(
                new("mailbox_event_item_title", "mailbox_event_item_content", $"EventItem season {place.Season}")
                {
                    Replaces = [("$rank", $"{place.Place + 1}"), ("$score", $"{place.Score}")],
                    Gifts = prize.Gifts,
                },
                account);
        }
    }
}

/// <summary>
/// Currencies are never owned in this sense, so such offers are limited by Max alone.
/// </summary>
internal static class OfferOwnership
{
    /// <summary>A thing that the player has already is no offer any more.</summary>
    public static bool IsOwnedBy(this RewardEventItem offer, Account account) => offer.Gift._GiftType.Currency() == null && Gifts.Has(account, offer.Gift);
}
