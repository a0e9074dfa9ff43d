namespace Velmora.Client;

/// <summary>One seat.</summary>
public sealed class PhotonPlayer(UserUnit userUnit)
{
    /// <summary>The seat's number.</summary>
    public byte PlayerId;
    public bool IsReady;

    /// <summary>Takes part in the running hand.</summary>
    public bool IsStartGame;
    public UserUnit UserUnit = userUnit;
}
