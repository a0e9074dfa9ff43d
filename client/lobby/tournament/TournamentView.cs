using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A part of a screen that shows the running tournament, or the last one: it follows pools, phases and board.</summary>
public abstract class TournamentView : View
{
    /// <summary>Of the tournament that is shown.</summary>
    protected static TournamentBoard Board => Data.IsTournamentOpen ? IngameManager.instance.tournamentBoard : IngameManager.instance.lastTournamentBoard;

    protected override void OnEnabled()
    {
        var (tournament, own) = (Data.Tournament, Data.applicationUser.UserTournamentInfo);
        foreach (var board in (TournamentBoard[])[IngameManager.instance.tournamentBoard, IngameManager.instance.lastTournamentBoard])
        {
            Listen(Show, h => board.Changed += h, h => board.Changed -= h);
        }

        Listen(OnTournamentUpdate, h => tournament.Changed += h, h => tournament.Changed -= h);
        Listen(OnTournamentUpdate, h => own.OnUpdateRegisterCount += h, h => own.OnUpdateRegisterCount -= h);
        OnTournamentUpdate();
    }

    protected override void OnTexts() => Show();

    protected abstract void Show();

    private void OnTournamentUpdate()
    {
        Show();
        if (Data.Tournament.IsInit)
        {
            Board.AskPlaces(Data.IsTournamentOpen ? "" : Data.LastTournamentKey);
        }
    }
}
