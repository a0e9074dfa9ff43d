using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What some places of a board pay at the end of the season. Places count from 1.</summary>
public sealed record PrizeRow(int First, int Last, Gift[] Gifts)
{
    /// <summary>Of groups of places, each of which begins behind the one before it.</summary>
    public static PrizeRow[] Of(IEnumerable<(int Last, Gift[] Gifts)> groups)
    {
        int last = 0;
        return [.. groups.Select(g => new PrizeRow(last + 1, last = g.Last, g.Gifts))];
    }
}

public partial class PrizeRowController : ItemView<PrizeRow>
{
    public PrizeRowController() => InitializeComponent();

    protected override void Draw()
    {
        if (Item is { } row)
        {
            posImg.Source = LeaderBoardManager.Bands.LastOrDefault(b => b.From < row.First).Picture is { Length: > 0 } picture ? Runtime.Content.Picture(picture) : null;
            nameTxt.Text = row.First == row.Last
                ? LocalizationManager.GetText("event_place_txt", ("place", row.First))
                : LocalizationManager.GetText("event_places_txt", ("first", row.First), ("last", row.Last));
            gifts.Show(row.Gifts.Where(static g => g.Value > 0 || g._GiftType.Currency() == null));
        }
    }
}
