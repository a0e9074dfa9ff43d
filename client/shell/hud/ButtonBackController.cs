using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The back button of full screens: does what the back key does.</summary>
public sealed class ButtonBackController : IconButton
{
    public Action? onBack;

    protected override Type StyleKeyOverride => typeof(IconButton);

    public void OnBack() => onBack?.Invoke();

    protected override void OnClick()
    {
        base.OnClick();
        OnBack();
    }
}
