using System.Text;

namespace Velmora.Protocol;

/// <summary>The form in which the game server expects passwords. It is no protection: the link is encrypted, and the server hashes again.</summary>
public static class MD5
{
    /// <summary>32 lower-case hexadecimal digits; every character outside ASCII counts as "?".</summary>
    public static string CreateMD5Hash(string text) =>
        Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(Encoding.ASCII.GetBytes(text)));
}
