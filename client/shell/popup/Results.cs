using System.Globalization;

namespace Velmora.Client;

/// <summary>Sends an operation: its wrapper with all that it takes but the two callbacks.</summary>
public delegate void SendOperation(AnswerCallback onAnswer, ErrorCallback onError);

/// <summary>
/// What the player is told when an operation doesn't succeed, as a table of its result codes. A result that the table doesn't name is an
/// error, and so is silence: nobody waits for an answer without a word.
/// <code>
/// private static readonly Results Renamed = new() { [PlayerInfomationErrorCode.DisplayNameHasExist] = Results.Notice("popup_name_taken") };
/// Renamed.Send((ok, error) => Api.ChangeName(name, ok, error), closes: this);
/// </code>
/// </summary>
/// <param name="others">The table from which this one differs.</param>
public sealed class Results(Results? others = null)
{
    /// <summary>Whatever isn't success is an error.</summary>
    public static readonly Results Plain = new();

    private readonly Dictionary<short, AnswerCallback> told = [];

    public static AnswerCallback Silence { get; } = static _ => { };

    /// <summary>What follows a result that the table doesn't name, if that is no plain error.</summary>
    public AnswerCallback? Else { private get; init; }

    /// <summary>What follows a result; <see cref="Toast"/>, <see cref="Notice"/> and <see cref="Error"/> tell the player.</summary>
    public AnswerCallback this[Enum code] { init => told[((IConvertible)code).ToInt16(CultureInfo.InvariantCulture)] = value; }

    public static AnswerCallback Toast(string key) => _ => FloatingTextController.ShowFloatingText(key);

    public static AnswerCallback Notice(string key) => _ => PopupManager.Tell(key);

    public static AnswerCallback Error(string key) => _ => PopupManager.TellError(key);

    /// <summary>Does what follows an answer.</summary>
    public void FollowAnswer(CustomOperationResponse answer)
    {
        if (told.TryGetValue(answer.Result, out var follow))
        {
            follow(answer);
        }
        else if (others != null)
        {
            others.FollowAnswer(answer);
        }
        else if (Else != null)
        {
            Else(answer);
        }
        else
        {
            PopupManager.TellError();
        }
    }

    /// <param name="onFailure">Called after the player was told.</param>
    /// <param name="closes">The screen that asks, if success closes it. When it was closed and shown again meanwhile, it stays open.</param>
    public void Send(SendOperation send, AnswerCallback? onSuccess = null, Action? onFailure = null, PopupBase? closes = null)
    {
        var close = closes?.CloseLater();
        send(
            answer =>
            {
                if (answer.Result == 0)
                {
                    close?.Invoke();
                    onSuccess?.Invoke(answer);
                    return;
                }

                FollowAnswer(answer);
                onFailure?.Invoke();
            },
            _ =>
            {
                PopupManager.TellError();
                onFailure?.Invoke();
            });
    }
}
