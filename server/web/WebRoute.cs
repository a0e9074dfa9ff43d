using System.Text.Json.Nodes;

namespace Velmora.Server;

/// <summary>Who may use a part of the web API.</summary>
public enum WebAccess
{
    /// <summary>Anyone; a player who names himself must prove it all the same.</summary>
    Anyone,

    /// <summary>The player whom the address names.</summary>
    Player,
    Staff,
}

/// <summary>One thing that the web API can be asked. Posts are answered in the game's own form, reads in that of the staff's tools.</summary>
/// <param name="Path">What the address starts with, as "GiftCode" or "api/admin/get_detail_hand_log"; the rest of it are arguments.</param>
/// <param name="Run">Gives what the answer holds; a <see cref="WebException"/> tells what is wrong.</param>
public sealed record WebRoute(string Path, Func<WebCall, JsonNode?> Run, WebAccess Access = WebAccess.Player, bool IsRead = false)
{
    /// <summary>The answer says in a word of its own whether it was done.</summary>
    public bool TellsSuccess { get; init; }

    /// <summary>Also for who is banned.</summary>
    public bool IsOpen { get; init; }
}

/// <summary>One call of the web API.</summary>
/// <param name="Account">Who asks; none where anyone may.</param>
/// <param name="Arguments">The parts of the address behind the route's own.</param>
/// <param name="Address">Where the call comes from.</param>
public sealed record WebCall(Account? Account, string[] Arguments, JsonObject Body, string Address)
{
    public Account Player => Account ?? throw new WebException(1, "NotLoggedIn");

    public string Text(string name) => Body[name] is JsonValue value && value.TryGetValue(out string? text) ? text : "";

    public bool Flag(string name) => Body[name] is JsonValue value && value.TryGetValue(out bool flag) ? flag : throw new WebException(1, "ParameterInvalid");

    public long Long(string name) => Body[name] is JsonValue value && value.TryGetValue(out long number) ? number : throw new WebException(1, "ParameterInvalid");

    public int Int(string name, int absent = 0) => Body[name] is JsonValue value && value.TryGetValue(out int number) ? number : absent;
}

/// <summary>A feature can't do what the web API was asked.</summary>
public sealed class WebException(int code, string message) : Exception(message)
{
    public int Code => code;
}

/// <summary>An answer as it goes out.</summary>
public sealed record WebAnswer(int Status, byte[] Body, string ContentType = "application/json");
