using System.Globalization;
using Avalonia.Controls;

namespace Velmora.Runtime;

/// <summary>A number with buttons for more and less, written and read as the language has it: 50.000 or 50,000. What is beyond a limit becomes the limit.</summary>
public class NumberField : NumericUpDown
{
    public NumberField()
    {
        ClipValueToMinMax = true;

        // By itself the control keeps the format of the language that the game began with.
        NumberFormat = NumberFormatInfo.CurrentInfo;
        ResourcesChanged += (_, _) => NumberFormat = NumberFormatInfo.CurrentInfo;
    }

    protected override Type StyleKeyOverride => typeof(NumericUpDown);
}
