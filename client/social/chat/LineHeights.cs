using System.Runtime.CompilerServices;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How high each line of a chat is in a list; measured once each.</summary>
/// <param name="probe">Looks like a row, and stands hidden beside the list.</param>
internal sealed class LineHeights(RichText probe, Func<ChatMessageData, IReadOnlyList<TextPiece>> pieces)
{
    private readonly ConditionalWeakTable<ChatMessageData, StrongBox<double>> known = [];

    public double Of(ChatMessageData line, double width)
    {
        if (!known.TryGetValue(line, out var height))
        {
            probe.Pieces = pieces(line);
            known.Add(line, height = new(Math.Ceiling(probe.MeasureAt(width).Size.Height)));
        }

        return height.Value;
    }
}
