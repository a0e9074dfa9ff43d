using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What players say to each other.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>From now on the server sends each line of the world chat; before, it only tells that there is one.</summary>
    public void SubscriberWorldChat(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.SubscriberWorldChat, onCallbackSuccess, onCallbackError, retryTime);

    public void UnsubscriberWorldChat(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.UnsubscriberWorldChat, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>Says a line. One that others must not hear goes to the staff's lists, and is answered all the same.</summary>
    public void SendChat(ChatType type, string channel, string text, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null)
    {
        var line = new Dictionary<byte, object?> { [ChatKey.Text] = text, [ChatKey.Type] = (byte)type, [ChatKey.Channel] = channel };
        long before = SocialChatController.TS_NEXT_CAN_SEND_SDT;
        if (!SocialChatController.MessageIsValid(text, out bool isBadLanguage))
        {
            line[ChatKey.IsBadLanguage] = isBadLanguage;
        }

        Call(
            line.ContainsKey(ChatKey.IsBadLanguage) ? OperationCode.BlockChat : OperationCode.Chat,
            line,
            answer =>
            {
                if (answer.Result != (short)ChatErrorCode.Ok)
                {
                    Forget();
                }

                onCallbackSuccess?.Invoke(answer);
            },
            error =>
            {
                Forget();
                onCallbackError?.Invoke(error);
            },
            isShowLoading: false);

        // A long number that didn't get through may be sent again.
        void Forget() => SocialChatController.TS_NEXT_CAN_SEND_SDT = before;
    }

    /// <summary>Earlier lines of the world.</summary>
    internal async Task<CustomOperationResponse?> GetListChatWorld(int skip, int limit, bool isShowLoading)
    {
        var answer = await SendOperationRequestAsync(new(OperationCode.GetListChatWorld, new() { [PageKey.Skip] = skip, [PageKey.Limit] = limit }), isShowLoading);
        if (answer != null)
        {
            // Also after a failure. When the request was a double tap, the first one takes the spinner away.
            ShowLoading(isShowLoading, false);
        }

        return answer;
    }
}
