using System.Globalization;
using Avalonia.Controls;

namespace Velmora.Runtime;

/// <summary>A number with buttons for more and less, written and read as the language has it: 50.000 or 50,000.</summary>
public class NumberField : NumericUpDown
{
    public NumberField()
    {
        // By itself the control keeps the format of the language that the game began with.
        NumberFormat = NumberFormatInfo.CurrentInfo;
        ResourcesChanged += (_, _) => NumberFormat = NumberFormatInfo.CurrentInfo;
    }

    protected override Type StyleKeyOverride => typeof(NumericUpDown);
}
