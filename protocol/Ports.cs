namespace Velmora.Protocol;

/// <summary>All ports of a server follow from that of its game link: the web side takes the two after it.</summary>
public static class Ports
{
    public const int Usual = 4540;

    /// <summary>For callers from the same machine, in the clear.</summary>
    public static int Web(int game) => game + 1;

    /// <summary>For callers from outside, over TLS.</summary>
    public static int SecureWeb(int game) => game + 2;
}
