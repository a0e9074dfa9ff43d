/*
 * Sends the requests to join, leave and follow a tournament. Joining and leaving build their
 * request here, put NobodyHears in place of a missing error callback and record a tracking event;
 * the two subscriptions hand their callbacks to Subscribe as they are and record nothing here.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Signing up for a tournament and hearing how it goes.</summary>
public sealed partial class PhotonNetworkAPI
{
    public void RegisterTournament(RegisterType registerType, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        Send(new(OperationCode.RegisterTournament, new() { [TournamentKey.RegisterType] = (byte)registerType })
        {
            // Set for joining only; the request to leave keeps the default.
            IsShowLoading = true,
            RetryTime = retryTime,
            OnSuccess = onCallbackSuccess,
            OnError = onCallbackError ?? NobodyHears,
        });
        // Recorded right after Send without looking at the answer, so it counts attempts,
        // including those the server turns down.
        FabricTrackingManager.CustomEvent(nameof(RegisterTournament), ("RegisterType", registerType.ToString()));
    }

    public void UnRegisterTournament(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        Send(new(OperationCode.UnRegisterTournament, []) { RetryTime = retryTime, OnSuccess = onCallbackSuccess, OnError = onCallbackError ?? NobodyHears });
        FabricTrackingManager.CustomEvent(nameof(UnRegisterTournament));
    }

    public void SubscriberTournament(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.SubscriberTournament, onCallbackSuccess, onCallbackError, retryTime);

    public void UnsubscriberTournament(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.UnsubscriberTournament, onCallbackSuccess, onCallbackError, retryTime);
}
