using Avalonia.Controls;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Room = Velmora.Server.Room;

namespace Velmora.Tests;

/// <summary>A player at a table of the real client and server. The test plays as a computer player would, by taps on the cards.</summary>
public sealed class PlayedTable : IDisposable
{
    private static readonly Dictionary<EndTurnState, SeatMark?> Marks = new()
    {
        [EndTurnState.BOLUOT] = SeatMark.Passed,
        [EndTurnState.DANGXEM] = SeatMark.Watching,
        [EndTurnState.DANGDANH] = null,
        [EndTurnState.NHAT] = SeatMark.First,
        [EndTurnState.NHI] = SeatMark.Second,
        [EndTurnState.BA] = SeatMark.Third,
        [EndTurnState.CONG] = SeatMark.Locked,
    };

    private readonly ThirteenCardGameMode mode;
    private readonly CardPlayer mind = new(new Random(7), Temperament.All[0]);

    public PlayedTable(ThirteenCardGameMode mode, string? deck = null)
    {
        World = new World { ServerSettings = new() { Seed = 3, StackedDeck = deck } };
        StoredIdentity.Clear();
        World.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        StepUntil(static () => PopupManager.currentPopup is MainScreenPopup, 10);
        this.mode = mode;
        SitDown();
    }

    /// <summary>Quick play.</summary>
    public void SitDown()
    {
        bool isSeated = false;
        byte seats = (byte)(mode == ThirteenCardGameMode.AnnihilationMode ? 2 : 4);
        Api.JoinOrCreateRoom("Random", "", seats, true, true, 2000, new() { [0] = (byte)mode, [1] = (byte)0, [2] = false }, GameRoomType.Velmora, r => isSeated = r.Result == 0);
        StepUntil(() => isSeated, 5);
        Open();
    }

    public World World { get; }
    public ThirteenCardRoomPopup Screen { get; private set; } = null!;
    public Hand? Hand => Room.Hand?.Rules;
    public byte Seat => Api.LocalPlayer!.PlayerId;

    /// <summary>The play button says that what is raised can be played.</summary>
    public bool IsGolden => Screen.FindControl<Button>("fightBtn")!.Classes.Contains("gold");

    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;
    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;
    private Account Account => World.Server.Game.Accounts.Find(Me.UserId)!;
    internal Room Room => World.Server.Game.Get<Tables>().RoomOf(Account)!;

    public void Open() => Screen = (ThirteenCardRoomPopup)PopupManager.ShowPopup(PopupType.ThirteenCardRoom, ["", true, true])!;

    /// <summary>The cards that stand out of the hand.</summary>
    public static IEnumerable<CustomCard> Raised(ThirteenCardRoomPopup table) => table.GetVisualDescendants().OfType<SpriteLayer>()
        .SelectMany(static layer => layer.Sprites).Select(static s => s.Tag).OfType<ThirteenCardItemController>().Where(static v => v.IsSelected).Select(static v => v.item!);

    public void StepUntil(Func<bool> done, double seconds = 60) => World.StepUntil(done, seconds);

    /// <summary>Waits for the next hand, plays it and looks at the screen after every event.</summary>
    public void PlayHand()
    {
        Begin();
        while (Hand is { Result: null })
        {
            World.Pass(0.3);
            Check();
            if (Hand is { Result: null } && Screen.HasTurn)
            {
                Act();
            }
        }

        // What was won has landed by now.
        World.Pass(2.5);
        foreach (var player in Room.Players)
        {
            var seat = Screen.SeatOf(player.Seat)!;
            Assert.Equal(player.Account[CurrencyType.Coin], seat.Item!.UserUnit.UserCurrency.Coin);
            Assert.NotNull(seat.Result);
            Assert.Null(seat.RemainCard);
        }

        Assert.False(Screen.HasTurn);
    }

    public void Begin()
    {
        StepUntil(() =>
        {
            if (Room.Kind.Mode == ThirteenCardGameMode.AnnihilationMode && Api.LocalPlayer is { IsReady: false } && Screen.CanBeReady)
            {
                ThirteenCardRoomPopup.PressStartGame();
            }

            return Hand is { Result: null };
        }, 90);
        World.Step(3);
    }

    /// <summary>Plays what a computer player would play, or passes.</summary>
    public void Act()
    {
        var wanted = mind.Choose(Hand!.ViewOf(Seat));
        if (wanted.Count == 0)
        {
            Screen.PressEndTurn();
        }
        else
        {
            Select(wanted);
            Assert.True(IsGolden);
            Screen.PressFight();

            // A tap while the play is under way.
            if (Screen.Hand.MyCards.FirstOrDefault(c => !wanted.Contains(CardSet.Of(c.CardId))) is { } other)
            {
                Screen.PressCard(other);
            }
        }

        World.Step(4);
    }

    private void Select(CardSet wanted)
    {
        // A tap may raise more cards than the one: those that are not wanted are lowered again.
        foreach (var card in Screen.Hand.MyCards.Where(c => wanted.Contains(CardSet.Of(c.CardId)) && !Screen.Hand.CardSelects.Contains(c)))
        {
            Screen.PressCard(card);
        }

        foreach (var card in Screen.Hand.CardSelects.Where(c => !wanted.Contains(CardSet.Of(c.CardId))).ToArray())
        {
            Screen.PressCard(card);
        }

        Assert.Equal(wanted.Count, Screen.Hand.CardSelects.Count);
    }

    /// <summary>What the screen shows is what the rules hold.</summary>
    public void Check()
    {
        if (Hand is not { Result: null } hand)
        {
            return;
        }

        var picture = hand.Picture();
        string told = Told(picture, hand);
        if (told != Shown())
        {
            // An event may be under way.
            World.Step(3);
            if (Hand is { Result: null })
            {
                Assert.Equal(Told(hand.Picture(), hand), Shown());
            }
        }
    }

    private string Told(HandUpdate picture, Hand hand) => string.Join('\n', (string[])
    [
        $"hand {Names(hand.Cards(Seat).ToIds().Select(static id => CustomCard.All[id]))}",
        .. picture.Plays.Select(static p => $"play {Names(p.Cards.ToIds().Select(static id => CustomCard.All[id]))}"),
        .. hand.Setup.Players.Select(p => $"{p.Seat} {(hand.Actions.Count > 0 ? picture.Counts[p.Seat] : "new")} {Marks[picture.States[p.Seat] ?? EndTurnState.DANGXEM]}"),
    ]);

    private string Shown() => string.Join('\n', (string[])
    [
        $"hand {Names(Screen.Hand.MyCards)}{(Raised(Screen).ToHashSet().SetEquals(Screen.Hand.CardSelects) ? "" : " and others are raised than are selected")}",
        .. Screen.ShownPlays.Select(static p => $"play {Names(p)}"),
        .. Hand!.Setup.Players.Select(p => $"{p.Seat} {(Hand.Actions.Count > 0 ? Screen.SeatOf(p.Seat)!.RemainCard : "new")} {Screen.SeatOf(p.Seat)!.EndTurn}"),
    ]);

    private static string Names(IEnumerable<CustomCard> cards) => string.Join(' ', cards.OrderBy(static c => c.CardId).Select(static c => c.Name));

    public void Dispose() => World.Dispose();
}
