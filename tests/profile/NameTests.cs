/*
 * Checks new display names at two levels. The first test calls DisplayNames directly with typed
 * text and a list of banned words. The second sends rename requests from a logged-in caller to a
 * TestServer and follows result, balances, the events that a friend hears and the record of former
 * names. Changes to accounts are posted to the game and need RunPending before anything relies on
 * them.
 */
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Code = Velmora.Protocol.PlayerInfomationErrorCode;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>New names, on the server.</summary>
public sealed class NameTests : IDisposable
{
    private readonly TestServer server = new();

    public void Dispose() => server.Dispose();

    /// <summary>
    /// Of cleans the typed text before FaultOf judges it. "  Ab  " is too short with its 2 letters,
    /// and 16 letters are too long, while the 15 characters of the third case pass. Accents typed
    /// as separate marks are accepted. Banned words match without regard to case, and the empty and
    /// blank entries in the list must match nothing, or good names would fail.
    /// </summary>
    [Fact]
    public void A_name_has_letters_a_length_and_no_bad_words()
    {
        (string Typed, NameFault Fault)[] cases =
        [
            ("  Ab  ", NameFault.Length),
            ("Abcdefghijklmnop", NameFault.Length),
            ("Đào Thị N. 1234", NameFault.None),
            ("Nguye\u0302\u0303n An", NameFault.None),
            ("1 An", NameFault.Characters),
            ("_An_", NameFault.Characters),
            ("An<b>", NameFault.Characters),
            ("An\nBa", NameFault.Characters),
            ("An \uD800 Ba", NameFault.None),
            ("Sao XẤU quá", NameFault.BannedWords),
        ];
        foreach (var (typed, fault) in cases)
        {
            // The typed name stands on both sides, so that a failure tells which case it was.
            Assert.Equal((typed, fault), (typed, DisplayNames.FaultOf(DisplayNames.Of(typed), ["", " ", "xấu"])));
        }
    }

    [Fact]
    public void A_new_name_is_paid_for_once_and_all_hear_of_it()
    {
        var (caller, friend) = (server.Call(), server.Call());
        var (me, other) = (Enter(caller), Enter(friend));
        string first = me.DisplayName;
        server.Game.Post(() =>
        {
            other.DisplayName = "Bình An";
            other.Edit(FriendRecord.Document).Players[me.Id] = me.Edit(FriendRecord.Document).Players[other.Id] = FriendStatus.Ok;
            // ChangeBalance takes a difference, so this brings the gems to exactly 200 whatever
            // the account began with.
            me.ChangeBalance(CurrencyType.Gem, 200 - me[CurrencyType.Gem], "Test");
            me.ChangeBalance(CurrencyType.PigSkin, 2_000, "Test");

            // A hunter pays less.
            me.Edit(PlayerRecords.Quest).GuildPigSkin = 4_000;
        });
        server.Game.RunPending();
        int skins = server.Game.Get<Privileges>().HunterRankOf(me).Discounted(1_100);
        // Makes sure that the guild skins really lower the price of 1,100, otherwise the last step
        // would not prove the discount.
        Assert.InRange(skins, 1, 1_099);
        (string Name, CurrencyType PaidIn, Code Result, int Gems, int Skins)[] steps =
        [
            ("Địt Mẹ", CurrencyType.Gem, Code.ItemInvalid, 200, 2_000),
            ("bình AN", CurrencyType.Gem, Code.DisplayNameHasExist, 200, 2_000),
            (first, CurrencyType.Gem, Code.DisplayNameHasExist, 200, 2_000),
            ("Binh An", CurrencyType.EventItem, Code.ItemInvalid, 200, 2_000),
            ("Binh An", CurrencyType.Gem, Code.Ok, 85, 2_000),
            ("Bình Yên", CurrencyType.Gem, Code.UserNotEnoughtGem, 85, 2_000),
            ("Bình Yên", CurrencyType.PigSkin, Code.Ok, 85, 2_000 - skins),
        ];
        // The steps build on each other. "bình AN" collides with the friend's name in spite of its
        // case, and the caller's own present name counts as taken, but "Binh An" without accents
        // is free. It costs 200 - 85 = 115 gems, so 85 are too few for the next name, which is
        // then paid for in skins.
        foreach (var (name, paidIn, result, gems, left) in steps)
        {
            var answer = caller.Ask(OperationCode.ChangeDisplayNameVer2, new() { [Key.DisplayName] = name, [ShopKey.Currency] = (byte)paidIn });
            // The result comes as a boxed short, and a boxed value equals just its own type, hence
            // the cast of the enum.
            Assert.Equal((name, (short)result, gems, left), (name, answer.Parameters[Key.Result], (int)me[CurrencyType.Gem], (int)me[CurrencyType.PigSkin]));
            Assert.Equal(result == Code.Ok ? name : null, answer.Parameters.GetValueOrDefault(Key.DisplayName));
        }

        friend.Hear();
        // Events without a name give null, which OfType drops. The two accepted names remain, in
        // order; refused ones must not reach the friend.
        Assert.Equal(["Binh An", "Bình Yên"], friend.Events.Select(static e => e.Parameters.GetValueOrDefault(Key.DisplayName)).OfType<string>());
        // Holds the names that were given up, so the present one is not in it.
        Assert.Equal([first, "Binh An"], me.Read(FormerNames.Document).Names.Select(static n => n.DisplayName));

        // With this role the currency that was refused above is accepted, and the 85 gems stay
        // untouched.
        server.Game.Post(() => me.SetRole(UserRole.Moderazor, "Test"));
        Assert.Equal((short)0, caller.Ask(OperationCode.ChangeDisplayNameVer2, new() { [Key.DisplayName] = "Trọng Tài", [ShopKey.Currency] = (byte)CurrencyType.EventItem }).Parameters[Key.Result]);
        Assert.Equal(85, me[CurrencyType.Gem]);
    }

    private Account Enter(Caller caller) => server.Game.Accounts.Find(caller.Login().GetString(Key.UserId)!)!;
}
