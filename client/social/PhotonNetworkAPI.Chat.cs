/*
 * Starts and ends the player's world chat subscription; both methods only hand their operation
 * code to Subscribe, with the callbacks, which may be left out, and a retryTime of 1 unless told
 * otherwise.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The world chat.</summary>
public sealed partial class PhotonNetworkAPI
{
    public void SubscriberWorldChat(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.SubscriberWorldChat, onCallbackSuccess, onCallbackError, retryTime);

    public void UnsubscriberWorldChat(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.UnsubscriberWorldChat, onCallbackSuccess, onCallbackError, retryTime);
}
