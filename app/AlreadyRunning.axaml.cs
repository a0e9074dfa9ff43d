using Velmora.Client;
using Velmora.Runtime;

namespace Velmora.App;

/// <summary>What a second start shows while the first game still runs.</summary>
public partial class AlreadyRunning : View
{
    public AlreadyRunning()
    {
        InitializeComponent();
        Close.Click += static (_, _) => Game.Quit();
    }
}
