using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How a hand is dealt before the player's eyes.</summary>
public partial class ThirteenCardRoomPopup
{
    private const double BetweenCards = 0.2;
    private const double CardFlight = 0.4;
    private const double AfterDeal = 1;
    private const double DecoTime = 2;
    private readonly List<Routine> dealing = [];
    private readonly Sprite[] arrayCardsDeco = new Sprite[SeatCount];
    private readonly ThirteenCardEffectDealingController[] arrayGroupCardEffect = new ThirteenCardEffectDealingController[SeatCount];

    private void SetDefaultEffectShuffling()
    {
        SetStateGroupEffect(false);
        foreach (var card in arrayCardsDeco)
        {
            card.IsVisible = true;
        }
    }

    private void HideDeck() => Array.ForEach(arrayCardsDeco, static c => c.IsVisible = false);

    /// <summary>Ends a deal that is under way, or makes room for one.</summary>
    private void SetStateGroupEffect(bool isTrue)
    {
        dealing.ForEach(static r => r.Dispose());
        dealing.Clear();
        if (!isTrue)
        {
            Array.ForEach(arrayGroupCardEffect, static s => s?.Hide());
        }
    }

    private void StartEffectShuffling()
    {
        SetDefaultEffectShuffling();
        if (!IsLive)
        {
            return;
        }

        int numPlayer = 0;
        for (int i = 0; i < SeatCount; i++)
        {
            bool isOwn = i == 0 && !IsLooker;
            if (!isOwn && thirteenCardPlayerControllers[i].Item != null)
            {
                dealing.Add(Run(arrayGroupCardEffect[i].StartEffect(ShowCounts)));
            }

            numPlayer += thirteenCardPlayerControllers[i].Item != null ? 1 : 0;
        }

        if (isInHand)
        {
            dealing.Add(Run(IEShowMyCard()));
        }

        Run(IEHideCardDeco(numPlayer));
    }

    private void ShowCounts()
    {
        HideDeck();
        foreach (var seat in thirteenCardPlayerControllers.Where(static s => s is { Item: not null, IsLooker: false }))
        {
            seat.SetActiveRemainCard(true);
        }
    }

    private IEnumerable<Wait> IEHideCardDeco(int numPlayer)
    {
        for (int i = 0; i < numPlayer; i++)
        {
            yield return DecoTime / numPlayer;
            arrayCardsDeco[^(i + 1)].IsVisible = false;
        }
    }

    private IEnumerable<Wait> IEShowMyCard()
    {
        for (int i = 0; i < myCards.Count; i++)
        {
            var view = thirteenCardItemControllers[i];
            view.Item = myCards[i];
            view.Lie(TablePlaces.Hand(i, myCards.Count));
            view.Put(TablePlaces.Middle.X, TablePlaces.Middle.Y, 45, 0.72);
            view.FlyHome(CardFlight);
            yield return BetweenCards;
        }

        ShowCounts();
        yield return AfterDeal;

        // The hand can be used from here on.
        dealing.Clear();
        ReadyHand();
    }
}

public sealed partial class IngameManager
{
    /// <summary>False while a hand runs to which the player has come back: it was dealt before.</summary>
    public bool isCanStartAnimShuffling { get; set; } = true;
}
