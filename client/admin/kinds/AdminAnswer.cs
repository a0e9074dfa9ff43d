using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A screen of the staff's console that shows what the server answers to a question, and can ask it anew.</summary>
public abstract class AdminAnswer(string caption) : ToolAdmin(caption)
{
    private double nextPress;

    /// <summary>What it asks for; none while there is nothing to ask.</summary>
    protected Func<AdminCall?> Query { get; init; } = static () => null;

    /// <summary>Seconds between two refreshes. Another question is sent at once.</summary>
    protected double Pause { get; init; }

    /// <summary>The question whose answer is shown, or on its way.</summary>
    private protected AdminCall? Asked { get; set; }

    protected override void OnShown() => PressRefresh();

    protected override void PressRefresh()
    {
        if (Query() is not { } query)
        {
            return;
        }

        bool isSame = query.IsSame(Asked);
        if (!MayAsk(isSame))
        {
            return;
        }

        var question = Asked = isSame ? Asked! : query;
        ShowAsking();
        Send(question, answer => IfCurrent(question, () => ShowAnswer(answer)), error => IfCurrent(question, () =>
        {
            if (AdminCall.IsRefused(error))
            {
                ShowRefusal();
            }
            else if (AdminCall.IsRepeated(error) && isSame)
            {
                ShowRepeated();
            }
            else
            {
                ShowFailure();
            }
        }), isSame ? DoubleTaps.UsualWindow : DoubleTaps.NoWindow);
    }

    /// <summary>For a command that is sent in another way.</summary>
    /// <param name="window">Milliseconds within which it is asked only once.</param>
    protected virtual void Send(AdminCall query, AnswerCallback onAnswer, ErrorCallback onError, int window) => query.Send(onAnswer, onError, window);

    /// <summary>Whether to ask now: the same only after the <see cref="Pause"/>. Something else makes what is shown go.</summary>
    private protected bool MayAsk(bool isSame)
    {
        if (isSame && Loop.Time < nextPress)
        {
            return false;
        }

        nextPress = Loop.Time + Pause;
        if (!isSame)
        {
            Clear();
        }

        return true;
    }

    /// <summary>Only the answer to the last question counts.</summary>
    private protected void IfCurrent(AdminCall question, Action then)
    {
        if (Asked == question)
        {
            then();
        }
    }

    /// <summary>Something else is asked for: what is shown doesn't answer it.</summary>
    private protected abstract void Clear();

    private protected abstract void ShowAnswer(CustomOperationResponse answer);

    private protected virtual void ShowAsking()
    {
    }

    /// <summary>The same question went out a moment ago: its answer is there, or about to come.</summary>
    private protected virtual void ShowRepeated()
    {
    }

    /// <summary>What failed can be asked again at once.</summary>
    private protected virtual void ShowFailure() => nextPress = 0;

    /// <summary>The server doesn't let this member of the staff see it.</summary>
    private protected abstract void ShowRefusal();
}
