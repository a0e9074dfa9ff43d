namespace Velmora.Client;

/// <summary>The screen that counts down to the end of a repair.</summary>
public static class RepairingPopup
{
    /// <summary>When the server is back, by its clock.</summary>
    public static long TsRepairing { get; set; }
}
