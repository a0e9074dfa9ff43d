using Avalonia.Controls;
using Avalonia.Controls.Metadata;

namespace Velmora.Runtime;

/// <summary>The on/off switch of the settings.</summary>
[PseudoClasses(":on")]
public class SwitchToggle : Button
{
    private bool isOn;

    /// <summary>Raised when it is pressed and whenever <see cref="IsOn"/> is written.</summary>
    public event Action<bool>? OnValueChange;

    public bool IsOn
    {
        get => isOn;
        set
        {
            InOnNoneInvoke = value;
            OnValueChange?.Invoke(value);
        }
    }

    /// <summary>Shows a stored setting without raising <see cref="OnValueChange"/>.</summary>
    public bool InOnNoneInvoke
    {
        set
        {
            isOn = value;
            PseudoClasses.Set(":on", value);
        }
    }

    public bool Interactable { get => IsEnabled; set => IsEnabled = value; }

    public void Press()
    {
        if (Interactable)
        {
            IsOn = !isOn;
        }
    }

    protected override void OnClick()
    {
        Press();
        base.OnClick();
    }
}
