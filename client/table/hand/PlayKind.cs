using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What selected cards make together, so that the play button can tell whether they beat the table.</summary>
public static class PlayKind
{
    public static ThirteenType Of(IReadOnlyCollection<CustomCard> cards)
    {
        CardValue[] values = [.. cards.Select(static c => c.CardValue).Distinct().Order()];
        bool isRun = values.Length >= 3 && values[0] != CardValue.Two && values[^1] - values[0] == values.Length - 1;
        return (values.Length, cards.Count) switch
        {
            (1, <= 4) => (ThirteenType)cards.Count,
            _ when isRun && values.Length == cards.Count => ThirteenType.Straight,
            (3, 6) when isRun && IsPairs(cards) => ThirteenType.ThreePipePairs,
            (4, 8) when isRun && IsPairs(cards) => ThirteenType.FourPipePairs,
            _ => ThirteenType.None,
        };
    }

    /// <summary>True when the cards can be played: on a free table any combination, else one that beats the play.</summary>
    public static bool Beats(IReadOnlyCollection<CustomCard> cards, ThirteenType type, IReadOnlyList<CustomCard> play)
    {
        var kind = Of(cards);
        if (kind == ThirteenType.None || type == ThirteenType.None)
        {
            return kind != ThirteenType.None;
        }

        bool isOfItsKind = kind == type && cards.Count == play.Count;
        bool isBomb = IsSpecial(kind) && (IsSpecial(type) || play.All(static c => c.IsTwo));
        return (isOfItsKind || isBomb) && BeatCheck.CanBeat(cards, type, play);
    }

    /// <summary>Beats 2s and its like, but no plain play.</summary>
    private static bool IsSpecial(ThirteenType type) => type is ThirteenType.ComboFour or ThirteenType.ThreePipePairs or ThirteenType.FourPipePairs;

    private static bool IsPairs(IEnumerable<CustomCard> cards) => cards.GroupBy(static c => c.CardValue).All(static g => g.Count() == 2);
}
