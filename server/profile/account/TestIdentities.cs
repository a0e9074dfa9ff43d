using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// Stands in for companies with accounts of their own: made-up identities that anybody may take, each with a proof that the server has signed.
/// With it linking and restoring can be tried; where players come from outside there are none, unless the operator wants them.
/// </summary>
internal sealed class TestIdentities(GameServer server) : Feature(server)
{
    /// <summary>So that none is ever taken for a real one.</summary>
    private const string Start = "test-";
    private readonly byte[] key = RandomNumberGenerator.GetBytes(32);

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<WebRoute> Routes => [new("TestIdentity", Sign) { IsOpen = true }];

    /// <summary>Players come from outside: nothing made up counts.</summary>
    public bool IsOff => !(Server.Settings.HasTestIdentities ?? Server.Settings.Certificate == null);

    public override void OnLogin(Account account, Dictionary<byte, object?> reply) => reply[PlayerParameterCode.HasTestIdentities] = !IsOff;

    /// <param name="kind">The service, by the key of its ids.</param>
    public bool IsProven(byte kind, string id, string proof) =>
        !IsOff && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(Proof(kind, id)), Encoding.UTF8.GetBytes(proof));

    private JsonObject Sign(WebCall call)
    {
        string id = call.Text("Id");
        return !IsOff && id.StartsWith(Start, StringComparison.Ordinal)
            ? new() { ["Proof"] = Proof((byte)call.Int("Kind"), id) }
            : throw new WebException(1, "NoTestIdentity");
    }

    private string Proof(byte kind, string id) => Convert.ToHexString(HMACSHA256.HashData(key, Encoding.UTF8.GetBytes($"{kind} {id}")));
}
