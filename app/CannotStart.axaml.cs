using Velmora.Client;
using Velmora.Runtime;

namespace Velmora.App;

/// <summary>All that the player sees when the game can't even begin, say while it runs in another window.</summary>
public partial class CannotStart : View
{
    private readonly StartFault fault;

    public CannotStart(StartFault fault)
    {
        this.fault = fault;
        InitializeComponent();
        Close.Click += static (_, _) => Game.Quit();
        Retry.Click += static (_, _) => Game.Restart();
    }

    protected override void OnTexts() => (Panel.Header, Message.Text) = (LocalizationManager.GetText(fault.TitleKey), fault.Text);
}
