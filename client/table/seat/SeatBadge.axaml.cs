using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What can be said about a seat in one word.</summary>
public enum SeatMark
{
    Ready, Watching, Passed, First, Second, Third, Last, InstantWin, Locked,
}

/// <summary>The word on a seat: ready, passed, first, locked.</summary>
public partial class SeatBadge : ScaleShowEffect
{
    /// <summary>The marks of results: places 1 to 3, the last place, a hand won at once, and locked.</summary>
    private static readonly SeatMark[] WinAnims = [SeatMark.First, SeatMark.Second, SeatMark.Third, SeatMark.Last, SeatMark.InstantWin, SeatMark.Locked];

    private static readonly Dictionary<SeatMark, (string Key, string Colour)> Looks = new()
    {
        [SeatMark.Ready] = ("table_badge_ready", "green"),
        [SeatMark.Watching] = ("table_badge_watching", ""),
        [SeatMark.Passed] = ("table_badge_passed", ""),
        [SeatMark.First] = ("table_badge_first", "gold"),
        [SeatMark.Second] = ("table_badge_second", "green"),
        [SeatMark.Third] = ("table_badge_third", "blue"),
        [SeatMark.Last] = ("table_badge_last", "red"),
        [SeatMark.InstantWin] = ("table_badge_instant_win", "gold"),
        [SeatMark.Locked] = ("table_badge_locked", "red"),
    };

    public SeatBadge()
    {
        InitializeComponent();
        IsVisible = false;
    }

    public SeatMark? Mark { get; private set; }

    /// <summary>The mark of a player during the hand; none for one who still plays.</summary>
    public static SeatMark? Of(EndTurnState state) => state switch
    {
        EndTurnState.DANGXEM => SeatMark.Watching,
        EndTurnState.DANGDANH => null,
        EndTurnState.NHAT => WinAnims[0],
        EndTurnState.NHI => WinAnims[1],
        EndTurnState.BA => WinAnims[2],
        EndTurnState.CONG => WinAnims[5],
        _ => SeatMark.Passed,
    };

    /// <summary>How the hand ended for a player.</summary>
    /// <param name="pos">The place, from 0. A player with any other than 0 to 3 did not place.</param>
    /// <param name="isGoWhite">The hand was won at once.</param>
    public static SeatMark Of(int pos, int numberInGame, bool isGoWhite) => pos switch
    {
        < 0 or >= HandPlace.Unplaced => isGoWhite ? SeatMark.Last : SeatMark.Locked,
        _ when pos == numberInGame - 1 => SeatMark.Last,
        0 when isGoWhite => SeatMark.InstantWin,
        _ => WinAnims[pos],
    };

    /// <summary>None hides it. What it already says stands still.</summary>
    public void Show(SeatMark? mark)
    {
        if (mark == Mark)
        {
            return;
        }

        Mark = mark;
        if (mark == null)
        {
            IsVisible = false;
            return;
        }

        OnTexts();
        ShowEffect();
    }

    protected override void OnTexts()
    {
        if (Mark is { } mark)
        {
            Words.Text = LocalizationManager.GetText(Looks[mark].Key);
            Face.Classes.Replace([Looks[mark].Colour]);
        }
    }
}
