using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// A command of the staff with its values, and for one that changes something what the staff are asked before and told after:
/// <code>
/// new AdminCall(AdminToolCommand.BanIP) { [AdminKey.Address] = "10.0.0.7", Asks = true, Success = "popup_adtool_banip_success" }.Run();
/// </code>
/// Values go out with exactly the kind that they have here: an int is not a long.
/// </summary>
public sealed class AdminCall(AdminToolCommand command)
{
    public AdminToolCommand Command => command;

    public Dictionary<byte, object?> Parameters { get; } = [];

    /// <summary>Wants to be confirmed first.</summary>
    public bool Asks { get => Question != null; init => Question = value ? "popup_adtool_confirm_txt" : null; }

    /// <summary>The text key of the question, if it isn't the usual one.</summary>
    public string? Question { get; init; }

    /// <summary>What a box says afterwards: the key of a text, or the text itself. Without one no box shows.</summary>
    public string? Success { get; init; }

    /// <summary>The same for a refusal, and when no answer came.</summary>
    public string? Failure { get; init; }

    /// <summary>Called as soon as the command is sent.</summary>
    public Action? Sent { get; init; }

    /// <summary>Called after a success.</summary>
    public Action? Done { get; init; }

    /// <summary>Called after a refusal, or when there was no answer.</summary>
    public Action? Failed { get; init; }

    public object? this[byte key] { set => Parameters[key] = value; }

    /// <summary>Tells something in a box, by the key of its text or as it is written.</summary>
    /// <param name="title">The key of what stands above it.</param>
    public static void TellStaff(string text, string title = "popup_notification_title") =>
        PopupManager.MessageBox(LocalizationManager.GetText(title), LocalizationManager.Written(text), true);

    /// <summary>Asks if need be, sends it, and tells how it went.</summary>
    /// <param name="sent">Called when the command is sent.</param>
    /// <param name="answered">Called with any outcome, before the box shows.</param>
    public void Run(Action? sent = null, Action? answered = null)
    {
        if (Question != null)
        {
            PopupManager.Ask(Question, () => Order(sent, answered));
        }
        else
        {
            Order(sent, answered);
        }
    }

    /// <summary>Sends the command without a question before or a box after it: for what only reads.</summary>
    public void Send(AnswerCallback onAnswer, ErrorCallback? onError = null, int window = DoubleTaps.UsualWindow) =>
        Api.AdminTool(command, Parameters, onAnswer, onError, window: window);

    /// <summary>There is no answer because the same was asked a moment ago.</summary>
    public static bool IsRepeated(CustomOperationResponse? error) => error is { ReturnCode: ErrorCode.Ok };

    /// <summary>The server doesn't let this member of the staff do it.</summary>
    public static bool IsRefused(CustomOperationResponse? error) => error is { ReturnCode: ErrorCode.OperationNotAuthorized };

    /// <summary>The same command with the same values.</summary>
    public bool IsSame(AdminCall? other) => other?.Command == Command && ParameterText.Of(other.Parameters) == ParameterText.Of(Parameters);

    private void Order(Action? sent, Action? answered)
    {
        sent?.Invoke();
        Sent?.Invoke();
        Send(answer => End(answer.Result == 0, Failure, answered), error => End(false, IsRefused(error) ? "adtool_refused" : Failure, answered));
    }

    private void End(bool isDone, string? failure, Action? answered)
    {
        answered?.Invoke();
        (isDone ? Done : Failed)?.Invoke();
        if ((isDone ? Success : failure) is { } text)
        {
            TellStaff(text);
        }
    }
}
