namespace Velmora.Protocol;

/// <summary>
/// A typed view over a parameter map, which stays shared with whoever made it. A value of any other kind than the one
/// asked for reads as absent: nothing is widened or narrowed.
/// </summary>
public sealed class CustomParameter(Dictionary<byte, object?> parameters)
{
    public Dictionary<byte, object?> Parameters { get; set; } = parameters;

    public Dictionary<byte, object?> GetParameters() => Parameters;

    public bool ContainsKey(byte key) => Parameters.ContainsKey(key);
    public void SetValue(byte key, object? value) => Parameters[key] = value;

    public byte GetByte(byte key, byte defaultValue = 0) => Get(key, defaultValue);
    public bool GetBool(byte key, bool defaultValue = false) => Get(key, defaultValue);
    public short GetShort(byte key, short defaultValue = 0) => Get(key, defaultValue);
    public int GetInt(byte key, int defaultValue = 0) => Get(key, defaultValue);
    public long GetLong(byte key, long defaultValue = 0) => Get(key, defaultValue);
    public string? GetString(byte key, string? defaultValue = null) => Get(key, defaultValue);
    public object?[]? GetObjects(byte key) => Get<object?[]?>(key, null);
    public CustomParameter? GetCustomParameters(byte key) => Get<Dictionary<byte, object?>?>(key, null) is { } map ? new CustomParameter(map) : null;

    /// <summary>Any other kind: arrays of one type, maps keyed by text.</summary>
    public T Get<T>(byte key, T defaultValue) => Parameters.TryGetValue(key, out object? value) && value is T typed ? typed : defaultValue;

    public override string ToString() => ParameterText.Of(Parameters);
}
