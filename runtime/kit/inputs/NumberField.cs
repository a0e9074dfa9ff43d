using System.Globalization;
using Avalonia.Controls;
using Avalonia.Input;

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

        // By itself it leaves there what is typed. But no further digit would make that less: the most stands there at once.
        AddHandler(TextBox.TextChangedEvent, (_, _) =>
        {
            if (Value == Maximum)
            {
                Write();
            }
        });
    }

    protected override Type StyleKeyOverride => typeof(NumericUpDown);

    /// <summary>Enter takes the number in, but by itself leaves there what was typed, also when that was beyond a limit. The next one can be typed at once.</summary>
    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        if (e.Key == Key.Enter)
        {
            Write();
            (e.Source as TextBox)?.SelectAll();
        }
    }

    private void Write() => Text = Value?.ToString(FormatString, NumberFormat);
}
