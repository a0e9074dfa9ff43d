namespace Velmora.Server;

/// <summary>All parts of the server, one line each.</summary>
internal static class Features
{
    public static readonly Func<GameServer, Feature>[] All =
    [
        static s => new Entrance(s),
        static s => new WebEntrance(s),
        static s => new Versions(s),
        static s => new Configuration(s),
        static s => new Closure(s),
        static s => new Staff(s),
        static s => new Bans(s),
        static s => new Tables(s),
        static s => new Presence(s),
        static s => new Profiles(s),
        static s => new Looks(s),
        static s => new Names(s),
        static s => new PlayerSettings(s),
        static s => new Identities(s),
        static s => new TestIdentities(s),
        static s => new GameAccounts(s),
        static s => new Deletions(s),
        static s => new Badges(s),
        static s => new Wardrobe(s),
        static s => new Friends(s),
        static s => new Blocks(s),
        static s => new Chat(s),
        static s => new Invitations(s),
        static s => new Feedback(s),
        static s => new Reports(s),
        static s => new Timetable(s),
        static s => new Ladder(s),
        static s => new Boards(s),
        static s => new Tutorial(s),
        static s => new Till(s),
        static s => new Packs(s),
        static s => new ReceiptDesk(s),
        static s => new StoreSales(s),
        static s => new Reservations(s),
        static s => new Bundles(s),
        static s => new LootBoxes(s),
        static s => new Cosmetics(s),
        static s => new VipWheel(s),
        static s => new Gifts(s),
        static s => new GiftCodes(s),
        static s => new Videos(s),
        static s => new Privileges(s),
        static s => new News(s),

        // Last: see its OnLogin.
        static s => new Mail(s),
    ];
}
