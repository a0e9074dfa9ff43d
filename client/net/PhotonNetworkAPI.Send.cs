using System.Security.Cryptography;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The ways to ask the server, over one pipeline.</summary>
public sealed partial class PhotonNetworkAPI
{
    private readonly DoubleTaps pendingRequest = new();

    /// <summary>
    /// The common way. <paramref name="onCallbackSuccess"/> gets every answer of the feature, good or bad: its result stands in key 0.
    /// <paramref name="onCallbackError"/> gets nothing when there was no answer, and an empty one when the same was asked a moment ago.
    /// </summary>
    /// <param name="retryTime">How often it is tried in all; only silence is tried again.</param>
    /// <param name="delayNextRequestTime">Milliseconds within which the same request counts as a double tap.</param>
    public void SendOperationRequest(
        CustomOperationRequest request,
        bool isShowLoading = false,
        AnswerCallback? onCallbackSuccess = null,
        ErrorCallback? onCallbackError = null,
        int retryTime = 1,
        int delayNextRequestTime = DoubleTaps.UsualWindow)
    {
        if (IsPendingRequest(request, delayNextRequestTime))
        {
            onCallbackError?.Invoke(new CustomOperationResponse());
            return;
        }

        AddPendingRequest(request);
        ShowLoading(isShowLoading, true);
        request.Send(response =>
        {
            ShowLoading(isShowLoading, false);
            if (response.ReturnCode == ErrorCode.OperationTimeout && retryTime >= 2)
            {
                SendOperationRequest(request, isShowLoading, onCallbackSuccess, onCallbackError, retryTime - 1);
                return;
            }

            if (response.HasErrors)
            {
                TellFailure(response.ReturnCode, onCallbackError, IsShowErrorResponse);
                TellViewer(isShowLoading, response.ReturnCode);
                return;
            }

            try
            {
                onCallbackSuccess?.Invoke(response);
            }
            finally
            {
                // What the answer says of the player counts, whatever the screen makes of it.
                TellListeners(response.ScriptData);
            }
        });
    }

    /// <summary>
    /// The same, to be awaited. Gives the answer, also a failed one; null when the same was asked a moment ago. The caller takes the spinner away.
    /// </summary>
    public async Task<CustomOperationResponse?> SendOperationRequestAsync(
        CustomOperationRequest request, bool isShowLoading = false, int retryTime = 1, int delayNextRequestTime = DoubleTaps.UsualWindow)
    {
        if (IsPendingRequest(request, delayNextRequestTime))
        {
            return null;
        }

        AddPendingRequest(request);
        ShowLoading(isShowLoading, true);
        var answered = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        request.Send(_ => answered.SetResult());
        await answered.Task;
        var response = request.CustomOperationResponse;
        if (response.ReturnCode == ErrorCode.OperationTimeout && retryTime >= 2)
        {
            return await SendOperationRequestAsync(request, isShowLoading, retryTime - 1);
        }

        TellListeners(response.ScriptData);
        return response;
    }

    /// <summary>The same request went out within the window.</summary>
    public bool IsPendingRequest(CustomOperationRequest request, int delayNextRequestTime)
    {
        bool isPending = pendingRequest.Has(Content(request), delayNextRequestTime);
        if (isPending)
        {
            Log.Info($"@RQ Duplicate request {request.OperationCode}");
        }

        return isPending;
    }

    public void AddPendingRequest(CustomOperationRequest request) => pendingRequest.Add(Content(request));

    /// <summary>
    /// The direct way, for operations whose answer changes what the client holds: no guard against double taps, no listeners.
    /// </summary>
    internal void Send(DirectRequest ask)
    {
        ShowLoading(ask.IsShowLoading, true);
        new CustomOperationRequest(ask.Code, new(ask.Parameters)).SetReliable(ask.IsReliable).Send(response =>
        {
            ShowLoading(ask.IsShowLoading, false);
            if (!response.HasErrors)
            {
                TakeAnswer(ask, response);
                return;
            }

            if (response.ReturnCode == ErrorCode.OperationTimeout && ask.RetryTime > 1)
            {
                Send(ask with { RetryTime = ask.RetryTime - 1 });
            }
            else if (response.ReturnCode == ErrorCode.OperationTimeout || !ask.IsSilentOnFailure)
            {
                TellFailure(response.ReturnCode, ask.OnError, IsShowErrorResponse || (ask.TellsTimeout && response.ReturnCode == ErrorCode.OperationTimeout));
            }

            TellViewer(ask.IsShowLoading, response.ReturnCode);
            ask.OnFailure?.Invoke();
        });
    }

    private static void TakeAnswer(DirectRequest ask, CustomOperationResponse response)
    {
        try
        {
            ask.Apply?.Invoke(response);
        }
        catch (Exception e)
        {
            // Whatever is wrong with the answer, the caller must not wait for ever.
            Log.Error(e, $"The answer to {ask.Code}");
            ask.OnError?.Invoke(null);
            return;
        }

        ask.OnSuccess?.Invoke(response);
    }

    private static void TellFailure(ErrorCode code, ErrorCallback? onError, bool isShown)
    {
        if (onError != null)
        {
            onError(null);
        }
        else if (isShown && code is (ErrorCode.OperationTimeout or ErrorCode.OperationInvalid or ErrorCode.OperationInvalidInServer))
        {
            PopupManager.TellError(code == ErrorCode.OperationTimeout ? "popup_error_timedout" : "popup_error_occur");
        }
    }

    private static void TellViewer(bool isWaitedFor, ErrorCode code)
    {
        if (code == ErrorCode.OperationNotAuthorized)
        {
            LogInAsStrip.OnRefused(isWaitedFor);
        }
    }

    private static void ShowLoading(bool isWanted, bool isLoading)
    {
        if (isWanted)
        {
            PopupManager.ShowLoading(isLoading);
        }
    }

    /// <summary>Every value counts, whatever its kind: inviting one friend and then another is no double tap.</summary>
    private static string Content(CustomOperationRequest request) =>
        Convert.ToHexString(SHA256.HashData(Message.Request(request.OperationCode, request.GetParameters()).ToFrame()));
}

/// <summary>What the direct way needs to know.</summary>
internal sealed record DirectRequest(OperationCode Code, Dictionary<byte, object?> Parameters)
{
    public bool IsShowLoading { get; init; }
    public bool IsReliable { get; init; } = true;
    public int RetryTime { get; init; } = 1;

    /// <summary>Changes what the client holds; runs before <see cref="OnSuccess"/>, whatever the result. If it throws, the answer counts as none.</summary>
    public AnswerCallback? Apply { get; init; }
    public AnswerCallback? OnSuccess { get; init; }
    public ErrorCallback? OnError { get; init; }

    /// <summary>Runs after every failure, also when it is tried again.</summary>
    public Action? OnFailure { get; init; }

    /// <summary>Silence is told to the player in a box when nobody handles it.</summary>
    public bool TellsTimeout { get; init; }

    /// <summary>Failures other than silence are told to nobody.</summary>
    public bool IsSilentOnFailure { get; init; }
}
