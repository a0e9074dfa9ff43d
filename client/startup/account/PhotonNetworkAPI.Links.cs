using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>What shows that an account is the player's. What is not needed stays empty.</summary>
public sealed record AccountProof
{
    public string Email { get; init; } = "";
    public string PinCode { get; init; } = "";
    public string Username { get; init; } = "";
    public string Password { get; init; } = "";
    public string GoogleId { get; init; } = "";
    public string GoogleUserId { get; init; } = "";

    /// <summary>Says that one of the two ids is genuine.</summary>
    public string SignIn { get; init; } = "";
}

/// <summary>
/// The ways from one account and device to another. These operations tell their result in the return code. A wrong password may be typed
/// again at once: the spinner already keeps double taps away.
/// </summary>
public sealed partial class PhotonNetworkAPI
{
    public void ConnectAccount(AccountProof proof, AnswerCallback onAnswer, ErrorCallback onError) =>
        Call(OperationCode.ConnectAccount, Prove(proof), onAnswer, onError, window: 0);

    public void RestoreAccount(AccountProof proof, AnswerCallback onAnswer, ErrorCallback onError) => Call(
        OperationCode.RestoreAccount,
        new(Prove(proof)) { [Code.Username] = proof.Username.ToLowerInvariant(), [Code.Password] = MD5.CreateMD5Hash(proof.Password) },
        onAnswer, onError, window: 0);

    /// <summary>This device leaves the account.</summary>
    public void RefreshAccount(AnswerCallback onAnswer, ErrorCallback onError) =>
        Call(OperationCode.RefreshAccount, new() { [Code.UserId] = Me.UserId, [Code.Device] = DeviceName }, onAnswer, onError, window: 0);

    public void CheckIsLinkedAccount(AnswerCallback onAnswer, ErrorCallback onError) => Call(OperationCode.CheckIsLinkedAccount, [], onAnswer, onError, window: 0);

    public void DeleteAccount(AnswerCallback onAnswer, ErrorCallback onError) =>
        Call(OperationCode.DeleteAccount, new() { [Code.UserId] = Me.UserId }, onAnswer, onError, window: 0);

    /// <summary>Keeps an account that was deleted. The player has just proven that it is his.</summary>
    public void RemovePendingDeletedAccount(string userId, AnswerCallback onAnswer, ErrorCallback onError) =>
        Call(OperationCode.RemovePendingDeletedAccount, new() { [Code.UserId] = userId }, onAnswer, onError, window: 0);

    public void ForgotPassword(string email, AnswerCallback onAnswer, ErrorCallback onError) => Call(
        OperationCode.ForgotPassword,
        new() { [Code.UserEmail] = email, [Code.Username] = Data.applicationUser.Username, [Code.SystemLanguage] = LanguageId },
        onAnswer, onError, window: 0);

    private static Dictionary<byte, object?> Prove(AccountProof proof)
    {
        var parameters = new Dictionary<byte, object?>
        {
            [Code.UserId] = Me.UserId,
            [Code.Token] = "",
            [Code.UserEmail] = proof.Email,
            [Code.PinCode] = proof.PinCode,
            [Code.Device] = DeviceName,
            [Code.SystemLanguage] = LanguageId,
        };
        foreach (var (key, value) in ((byte, string)[])[(Code.GoogleId, proof.GoogleId), (Code.GoogleUserId, proof.GoogleUserId), (Code.SignInProof, proof.SignIn)])
        {
            if (value.Length > 0)
            {
                parameters[key] = value;
            }
        }

        return parameters;
    }
}
