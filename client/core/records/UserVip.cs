namespace Velmora.Client;

/// <summary>The experience from which a player's VIP level follows.</summary>
public sealed class UserVip
{
    public event Action? OnUpdateExp;

    public int Exp { get; set => Observable.Set(ref field, value, OnUpdateExp); }
    public long TsExpired { get; set; }
}
