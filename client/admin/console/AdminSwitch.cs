using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A switch for something that the server keeps. It can't be pressed before the server has told how it stands, and goes back when the server refuses.</summary>
internal sealed class AdminSwitch
{
    private readonly SwitchToggle toggle;
    private readonly Func<AdminCall> read;
    private readonly Func<bool, AdminCall> write;
    private readonly Func<CustomParameter, bool> state;
    private Latest changes;

    public AdminSwitch(SwitchToggle toggle, Func<AdminCall> read, Func<bool, AdminCall> write, Func<CustomParameter, bool> state)
    {
        (this.toggle, this.read, this.write, this.state) = (toggle, read, write, state);
        toggle.OnValueChange += Change;
    }

    /// <summary>Answers that are still on their way no longer count.</summary>
    public void Rest()
    {
        changes.Drop();
        toggle.Interactable = false;
    }

    public void Show()
    {
        Rest();
        int asked = changes.Next();
        read().Send(
            answer =>
            {
                if (changes.Is(asked))
                {
                    (toggle.InOnNoneInvoke, toggle.Interactable) = (state(answer.ScriptData!), true);
                }
            },
            window: DoubleTaps.NoWindow);
    }

    private void Change(bool isOn)
    {
        int change = changes.Next();
        void Back()
        {
            if (changes.Is(change))
            {
                toggle.InOnNoneInvoke = !isOn;
            }
        }

        write(isOn).Send(
            answer =>
            {
                if (answer.Result != 0)
                {
                    Back();
                }
            },
            _ => Back());
    }
}
