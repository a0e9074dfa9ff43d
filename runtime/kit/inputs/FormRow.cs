using Avalonia.Controls.Primitives;

namespace Velmora.Runtime;

/// <summary>A label (Header) above what it names; by class line: at its left.</summary>
public class FormRow : HeaderedContentControl
{
}
