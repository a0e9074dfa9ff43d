using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Velmora.Server;

/// <summary>Salted hashes that take long to try. Never within the rules: see <see cref="Request.InBackground"/>.</summary>
public static class Passwords
{
    private const int Rounds = 600_000;
    private const int SaltLength = 16;
    private const int HashLength = 32;
    private const int Start = sizeof(int) + SaltLength;

    public static byte[] Hash(string password)
    {
        byte[] stored = new byte[Start + HashLength];
        BinaryPrimitives.WriteInt32BigEndian(stored, Rounds);
        RandomNumberGenerator.Fill(stored.AsSpan(sizeof(int), SaltLength));
        Derive(password, stored, stored.AsSpan(Start));
        return stored;
    }

    /// <summary>Takes as long when there is nothing to compare with, so that nobody learns which names exist.</summary>
    public static bool Check(string password, byte[]? stored)
    {
        if (stored == null)
        {
            Hash(password);
            return false;
        }

        Span<byte> hash = stackalloc byte[HashLength];
        Derive(password, stored, hash);
        return CryptographicOperations.FixedTimeEquals(hash, stored.AsSpan(Start));
    }

    private static void Derive(string password, ReadOnlySpan<byte> stored, Span<byte> hash) => Rfc2898DeriveBytes.Pbkdf2(
        Encoding.UTF8.GetBytes(password), stored.Slice(sizeof(int), SaltLength), hash, BinaryPrimitives.ReadInt32BigEndian(stored), HashAlgorithmName.SHA256);
}
