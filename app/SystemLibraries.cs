using System.Runtime.InteropServices;

namespace Velmora.App;

/// <summary>What the program needs of the system, with the names of the Debian packages.</summary>
internal static class SystemLibraries
{
    private static readonly (string File, string Package)[] ForWindow =
    [
        ("libX11.so.6", "libx11-6"),
        ("libXcursor.so.1", "libxcursor1"),
        ("libXi.so.6", "libxi6"),
        ("libXrandr.so.2", "libxrandr2"),
        ("libICE.so.6", "libice6"),
        ("libSM.so.6", "libsm6"),
        ("libfontconfig.so.1", "libfontconfig1"),
    ];

    /// <summary>The packages without which the runtime breaks off in the middle of something. It looks for the same files, which carry their version in the name.</summary>
    public static string MissingAnywhere => Join([
        (Enumerable.Range(50, 100).Any(static version => Has("libicuuc.so." + version)) || Has("libicuuc.so"), "libicu72 (or a later one)"),
        (Has("libssl.so.3") || Has("libssl.so.1.1"), "libssl3"),
    ]);

    /// <summary>The same for a window.</summary>
    public static string MissingForWindow => Join([.. ForWindow.Select(static l => (Has(l.File), l.Package))]);

    private static bool Has(string file) => NativeLibrary.TryLoad(file, out _);

    private static string Join((bool IsThere, string Package)[] libraries) => string.Join(", ", libraries.Where(static l => !l.IsThere).Select(static l => l.Package));
}
