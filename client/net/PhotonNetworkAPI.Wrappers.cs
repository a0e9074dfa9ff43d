using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// Helpers for operations whose answer is read by the screen that asked. Each such operation is a line over <see cref="Call"/>, in a part of this
/// class in its feature's folder.
/// </summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>A failure callback for the direct way, which then tells nobody of a failure.</summary>
    private static void NobodyHears(CustomOperationResponse? response)
    {
    }

    /// <summary>The parameters of the younger features: who asks and, for most, what for.</summary>
    private static Dictionary<byte, object?> Mine() => new() { [ClaimKey.UserId] = Me.UserId };

    private static Dictionary<byte, object?> Mine(object id) => new() { [ClaimKey.UserId] = Me.UserId, [ClaimKey.Id] = id };

    /// <summary>Never a double tap: a player who leaves a screen and comes back at once wants to be subscribed again.</summary>
    private void Subscribe(OperationCode code, AnswerCallback? onSuccess, ErrorCallback? onError, int retryTime) =>
        Call(code, [], onSuccess, onError, retryTime, isShowLoading: false, window: DoubleTaps.NoWindow);

    /// <summary>Asks the common way.</summary>
    /// <param name="track">What the analytics hear, also of a double tap: an event with the name of the operation. Null is nothing.</param>
    private void Call(
        OperationCode code,
        Dictionary<byte, object?> parameters,
        AnswerCallback? onSuccess,
        ErrorCallback? onError,
        int retryTime = 1,
        bool isShowLoading = true,
        int window = DoubleTaps.UsualWindow,
        (string Name, object? Value)[]? track = null)
    {
        SendOperationRequest(new(code, parameters), isShowLoading, onSuccess, onError, retryTime, window);
        if (track != null)
        {
            FabricTrackingManager.CustomEvent(code.ToString(), track);
        }
    }
}
