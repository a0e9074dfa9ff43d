using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>One thing asked of the game server. It may be sent again: each sending takes a new id and a new deadline.</summary>
public sealed class CustomOperationRequest
{
    public const int MAX_RETRY_TIME = 1;
    public const float DEFAULT_TIME_OUT = 20;

    private AnswerCallback? callback;
    private double firstTimer;
    private double secondTimer;

    public CustomOperationRequest()
    {
    }

    public CustomOperationRequest(OperationCode code, Dictionary<byte, object?>? parameters = null) =>
        SetOperationCode(code).SetParameters(parameters ?? []);

    public short RequestId { get; private set; }
    public OperationCode OperationCode { get; private set; }
    public CustomParameter? CustomParameter { get; private set; }

    /// <summary>Game time after which nobody waits for the answer any more.</summary>
    public double TimeOut { get; private set; }
    public bool SendReliable { get; private set; } = true;
    public byte ChannelId { get; private set; }
    public bool Encrypt { get; private set; }

    /// <summary>The same object for every sending: each answer overwrites it.</summary>
    public CustomOperationResponse CustomOperationResponse { get; } = new();

    public double ExecuteTimer => secondTimer - firstTimer;

    public CustomOperationRequest SetOperationCode(OperationCode operationCode)
    {
        OperationCode = operationCode;
        CustomOperationResponse.SetOperationCode(operationCode);
        return this;
    }

    /// <summary>The map stays shared with the caller: the request's id is written into it.</summary>
    public CustomOperationRequest SetParameters(Dictionary<byte, object?> parameters)
    {
        CustomParameter = new CustomParameter(parameters);
        return this;
    }

    public CustomOperationRequest AddParameters(byte key, object? value)
    {
        CustomParameter ??= new CustomParameter([]);
        CustomParameter.SetValue(key, value);
        return this;
    }

    public CustomOperationRequest SetReliable(bool sendReliable)
    {
        SendReliable = sendReliable;
        return this;
    }

    public CustomOperationRequest SetChannelId(byte channelId)
    {
        ChannelId = channelId;
        return this;
    }

    public CustomOperationRequest SetEncrypt(bool encrypt)
    {
        Encrypt = encrypt;
        return this;
    }

    public CustomOperationRequest SetRequestId(short requestId)
    {
        RequestId = requestId;
        CustomOperationResponse.SetResponseId(requestId);
        return AddParameters(PlayerParameterCode.RequestId, requestId);
    }

    public Dictionary<byte, object?> GetParameters() => CustomParameter?.GetParameters() ?? [];

    /// <summary>Queues the request; the callback gets the answer, or that there was none in time.</summary>
    public void Send(AnswerCallback? onAnswer, float timeOut = DEFAULT_TIME_OUT)
    {
        callback = onAnswer;
        firstTimer = Loop.Current.Time;
        TimeOut = firstTimer + timeOut;
        NetworkingPeer.EnqueueCustomOperationRequest(this);
    }

    /// <summary>The pipeline has put the answer into <see cref="CustomOperationResponse"/>.</summary>
    public void OnRevceive()
    {
        secondTimer = Loop.Current.Time;
        CustomOperationResponse.SetExecuteTimer(ExecuteTimer);
        try
        {
            callback?.Invoke(CustomOperationResponse);
        }
        catch (Exception e)
        {
            // One feature's mistake must not keep the answers of the others.
            Log.Error(e, $"The answer to {OperationCode}");
        }
    }

    public override string ToString() => $"RequestId: {RequestId} OperationRequest {OperationCode}.";

    public string ToStringFull() => $"RequestId: {RequestId} OperationRequest {OperationCode}. Parameters: {ParameterText.ForLog(CustomParameter?.Parameters)}";
}
