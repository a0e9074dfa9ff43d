using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A service elsewhere with accounts of its own, by which players can show who they are.</summary>
public interface ISignInService
{
    /// <summary>It can be reached from here.</summary>
    bool IsAvailable { get; }

    /// <summary>
    /// Lets the player sign in there, and goes on with the id and its proof, through <see cref="MainThreadCallbackExecutor"/>: services answer on
    /// threads of their own. Nothing follows when the player thinks better of it.
    /// </summary>
    void SignIn(Action<string, string> onSignedIn);
}

/// <summary>The services that an account can be linked to.</summary>
public static class SignInServices
{
    public static ISignInService PlayGames { get; set; } = new TestSignIn(PlayerParameterCode.GoogleId);
    public static ISignInService Google { get; set; } = new TestSignIn(PlayerParameterCode.GoogleUserId);
}

/// <summary>Stands in for a service: the player takes one of some made-up identities, and the game's server signs that it is his.</summary>
/// <param name="kind">The service, by the key of its ids.</param>
internal sealed class TestSignIn(byte kind) : ISignInService
{
    private const int Identities = 3;

    public bool IsAvailable => Data.HasTestIdentities;

    public void SignIn(Action<string, string> onSignedIn) => PopupManager.MessageBox(
        LocalizationManager.GetText("test_identity_title"),
        LocalizationManager.GetText("test_identity_content"),
        true,
        [.. Enumerable.Range(1, Identities).Select(i => ButtonOption.Closing($"test_identity_{i}", () => Prove($"test-{i}", onSignedIn)))]);

    private void Prove(string id, Action<string, string> onSignedIn) => AWSManager.Instance.AskServer("TestIdentity", new() { ["Kind"] = kind, ["Id"] = id }, packet =>
    {
        if (packet?.Content is { } content && content.TryGetProperty("Proof", out var proof))
        {
            string signed = proof.GetString()!;
            MainThreadCallbackExecutor.AddCallback(() => onSignedIn(id, signed));
            return;
        }

        PopupManager.TellError();
    }, delayNextRequestTime: DoubleTaps.NoWindow);
}
