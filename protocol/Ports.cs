namespace Velmora.Protocol;

/// <summary>Who knows the port of a server's game link finds the rest: the web side lies on the two after it.</summary>
public static class Ports
{
    public const int Usual = 4540;

    /// <summary>For callers from the same machine, in the clear.</summary>
    public static int Web(int game) => game + 1;

    /// <summary>For callers from outside, over TLS.</summary>
    public static int SecureWeb(int game) => game + 2;
}
