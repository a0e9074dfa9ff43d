using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How a hand is dealt before the player's eyes.</summary>
public partial class ThirteenCardRoomPopup
{
    private const double BetweenCards = 0.2;
    private const double AfterDeal = 1;

    private void StartEffectShuffling()
    {
        int[] taken = [.. Enumerable.Range(0, SeatCount).Where(i => thirteenCardPlayerControllers[i].Item != null && (i > 0 || IsLooker))];
        dealingStage.StartEffectShuffling(taken, Hand.IsInHand ? IEShowMyCard() : null, ShowCounts);
    }

    private void ShowCounts()
    {
        dealingStage.HideDeck();
        foreach (var seat in thirteenCardPlayerControllers.Where(static s => s is { Item: not null, IsLooker: false }))
        {
            seat.SetActiveRemainCard(true);
        }
    }

    private IEnumerable<Wait> IEShowMyCard()
    {
        for (int i = 0; i < Hand.MyCards.Count; i++)
        {
            handRow.Deal(Hand, i);
            yield return BetweenCards;
        }

        ShowCounts();
        yield return AfterDeal;
        ReadyHand();
    }
}

public sealed partial class IngameManager
{
    /// <summary>False while a hand runs to which the player has come back: it was dealt before.</summary>
    public bool isCanStartAnimShuffling { get; set; } = true;
}
