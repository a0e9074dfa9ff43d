/*
 * Turns line numbers into places along the scroll direction and back: a positive equal makes Start
 * and At calculate, zero makes them read the table in starts, and both count the gap after each
 * line, which Size and Total take off again.
 */
namespace Velmora.Runtime;

/// <summary>Where the lines of a list start: computed for equal lines, looked up for others.</summary>
internal sealed class RowLines
{
    private double[] starts = [0];
    private double equal;
    private double gap;

    public int Count { get; private set; }

    public double Total => Count == 0 ? 0 : Start(Count) - gap;

    public void Set(int count, double size, double space) => (Count, equal, gap) = (count, size + space, space);

    public void Set(int count, Func<int, double> size, double space)
    {
        (Count, equal, gap) = (count, 0, space);
        if (starts.Length <= count)
        {
            starts = new double[Math.Max(count + 1, starts.Length * 2)];
        }

        for (int i = 0; i < count; i++)
        {
            starts[i + 1] = starts[i] + Math.Max(0, size(i)) + space;
        }
    }

    public double Start(int line) => equal > 0 ? line * equal : starts[line];

    public double Size(int line) => Start(line + 1) - Start(line) - gap;

    /// <summary>The line at a place of the content.</summary>
    public int At(double place)
    {
        if (equal > 0)
        {
            return Math.Clamp((int)(place / equal), 0, Math.Max(0, Count - 1));
        }

        int found = Array.BinarySearch(starts, 0, Count + 1, place);
        return Math.Clamp(found >= 0 ? found : ~found - 1, 0, Math.Max(0, Count - 1));
    }
}
