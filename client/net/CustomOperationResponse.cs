using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The answer to a request: how the operation went, and the reply that says what the feature made of it.</summary>
public sealed class CustomOperationResponse
{
    public short ResponseId { get; private set; }
    public OperationCode OperationCode { get; private set; }
    public string? DebugMessage { get; private set; }
    public ErrorCode ReturnCode { get; private set; }

    /// <summary>None until the request has ended; empty when nobody answered.</summary>
    public CustomParameter? ScriptData { get; private set; }

    /// <summary>Seconds from the last sending to the answer.</summary>
    public double ExecuteTimer { get; private set; }

    /// <summary>Nobody answered, or the server refused before the feature was asked.</summary>
    public bool HasErrors => ReturnCode >= ErrorCode.OperationInvalidInServer;

    /// <summary>What the feature answered: 0 is success. A few tell it in the return code.</summary>
    public short Result => ReturnCode != ErrorCode.Ok ? (short)ReturnCode : ScriptData?.GetShort(PlayerParameterCode.Result) ?? 0;

    public void SetOperationResponse(Message reply)
    {
        (ReturnCode, DebugMessage) = (reply.ReturnCode, reply.DebugMessage);
        ScriptData = new CustomParameter(reply.Parameters);
    }

    public void SetResponseId(short responseId) => ResponseId = responseId;
    public void SetOperationCode(OperationCode operationCode) => OperationCode = operationCode;
    public void SetExecuteTimer(double executeTimer) => ExecuteTimer = executeTimer;

    public override string ToString() => $"ResponseId: {ResponseId} OperationResponse {OperationCode}: ReturnCode: {ReturnCode}.";

    public string ToStringFull() =>
        $"ResponseId: {ResponseId} OperationResponse {OperationCode}: ExecuteTimer {ExecuteTimer}. ReturnCode: {ReturnCode} ({DebugMessage}). Parameters: {ParameterText.ForLog(ScriptData?.Parameters)}";
}
