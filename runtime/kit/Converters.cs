/*
 * Lets templates test a whole number: 1 gives true, 0 and negatives false.
 */
using Avalonia.Data.Converters;

namespace Velmora.Runtime;

/// <summary>For templates.</summary>
public static class Converters
{
    public static IValueConverter IsPositive { get; } = new FuncValueConverter<int, bool>(static n => n > 0);
}
