using Velmora.Client;
using Velmora.Protocol;
using Xunit;

namespace Velmora.Tests;

/// <summary>What a player may do with the hand before him, as the server tells it. The player sits at seat 1.</summary>
public class LiveHandTests
{
    private const byte Me = 1;
    private readonly LiveHand hand = new(Me);

    [Theory]
    [InlineData(Me, false, false)]
    [InlineData(Me, true, true)]
    [InlineData(2, false, true)]
    public void The_first_play_holds_the_3_of_spades_unless_the_player_has_won_before(byte begins, bool hasWon, bool mayPlayOther)
    {
        hand.End(Event((RoomKey.Results, new object?[] { null, new object?[] { hasWon ? 0 : 1 } })));
        Deal(begins, "3S 5H 9C");
        hand.OnSelectCard(Card("9C"));
        Assert.Equal(mayPlayOther, hand.CanFight);

        // Nor does it change for who comes back before anybody has played.
        Deal(begins, "3S 5H 9C", isBack: true);
        hand.OnSelectCard(Card("9C"));
        Assert.Equal(mayPlayOther, hand.CanFight);
        hand.OnSelectCard(Card("3S"));
        hand.OnUnSelectCard(Card("9C"));
        Assert.True(hand.CanFight);

        // Later in the hand any card will do.
        Tell(2);
        Tell(Me);
        hand.UnSelectAll();
        hand.OnSelectCard(Card("9C"));
        Assert.True(hand.CanFight);
    }

    [Fact]
    public void What_lies_on_the_table_is_neither_held_nor_raised_also_when_the_answer_was_lost()
    {
        Deal(Me, "3S 5H 9C 9D");
        hand.OnSelectCard(Card("3S"));
        Tell(2, ("3S", Me));
        Assert.Equal("5H 9C 9D", string.Join(' ', hand.MyCards));
        Assert.Empty(hand.CardSelects);
        Assert.False(hand.IsMyTurn);

        // Nothing beats an ace but passing.
        Tell(Me, ("3S", Me), ("AS", 2));
        Assert.True(hand.MustEndTurn);
        hand.OnSelectCard(Card("9C"));
        Assert.False(hand.CanFight);
    }

    [Fact]
    public void Who_lets_two_turns_in_a_row_run_out_is_away_until_he_shows_himself()
    {
        Deal(Me, "3S 5H 9C");
        PassTurn(isInTime: false);
        PassTurn(isInTime: true);
        PassTurn(isInTime: false);
        Assert.False(hand.IsAway);
        PassTurn(isInTime: false);
        Assert.True(hand.IsAway);
        hand.Return();
        Assert.False(hand.IsAway);

        // The last of the others to pass leads at once when who has played is out of cards.
        Assert.False(Tell(Me, ("4S", 0)));
        Assert.True(Tell(Me));
        Assert.True(Tell(2));
        Assert.True(hand.IsAway);
    }

    [Fact]
    public void Who_watches_has_no_turn()
    {
        var watched = new LiveHand(null);
        watched.Start(Event((RoomKey.Turn, (byte)0)));
        Assert.False(watched.IsMyTurn);
        Assert.False(watched.IsInHand);
    }

    [Fact]
    public void Who_sits_down_while_a_hand_runs_knows_how_many_play_it()
    {
        hand.Update(Event((RoomKey.States, new object?[] { (byte)EndTurnState.NHAT, null, (byte)EndTurnState.DANGDANH, (byte)EndTurnState.BOLUOT })));
        Assert.Equal(3, hand.playerCountInThisGame);
    }

    private static CustomCard Card(string name) => CustomCard.All.Single(c => c.Name == name);

    private static CustomParameter Event(params (byte Key, object? Value)[] told) => new(told.ToDictionary(static t => t.Key, static t => t.Value));

    private void Deal(byte turn, string cards, bool isBack = false) => hand.Start(Event(
        (RoomKey.Turn, turn),
        (RoomKey.Cards, cards.Split(' ').Select(static c => (object?)Card(c).CardId).ToArray()),
        (RoomKey.CardCounts, isBack ? new object?[] { null, (byte)13, (byte)13, (byte)13 } : null)));

    private bool Tell(byte turn, params (string Card, byte Seat)[] plays) => hand.Update(Event(
        (RoomKey.Turn, turn),
        (RoomKey.Type, (byte)(plays.Length == 0 ? ThirteenType.None : ThirteenType.Single)),
        (RoomKey.CardCounts, new object?[] { null, (byte)3, (byte)12, (byte)13 }),
        (RoomKey.Plays, plays.Select(static p => (object?)new object?[] { new object?[] { new object?[] { Card(p.Card).CardId } }, p.Seat }).ToArray())));

    private void PassTurn(bool isInTime)
    {
        if (isInTime)
        {
            hand.OnPassed();
        }

        Tell(2);
        Tell(Me);
    }
}
