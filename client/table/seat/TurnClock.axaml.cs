using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Shows how much time is left, round the portrait of the player whose turn it is.</summary>
public partial class TurnClock : View
{
    private const double Late = 1 / 3d;
    private const int TimeSteps = 240;

    public TurnClock()
    {
        InitializeComponent();
        IsVisible = false;
    }

    /// <summary>The part of the turn that is left; 0 hides it.</summary>
    public double Value
    {
        set
        {
            // In steps that nobody sees, so that a waiting table is not drawn for nothing.
            double part = Math.Ceiling(Math.Clamp(value, 0, 1) * TimeSteps) / TimeSteps;
            Ring.Value = part;
            IsVisible = part > 0;
            Ring.Classes.Set("late", part < Late);
        }
    }
}
