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

    /// <summary>The packages without which the runtime breaks off in the middle of something. It takes any version of them.</summary>
    public static string MissingAnywhere
    {
        get
        {
            // The loader's list of all that is installed. Looking for each version would cost a tenth of the time to the first picture.
            const string List = "/etc/ld.so.cache";
            ReadOnlySpan<byte> installed = File.Exists(List) ? File.ReadAllBytes(List) : [];
            return Join([
                (installed.IndexOf("libicuuc.so."u8) >= 0 || Enumerable.Range(50, 100).Any(static version => Has("libicuuc.so." + version)), "libicu72 (or a later one)"),
                (installed.IndexOf("libssl.so."u8) >= 0 || Has("libssl.so.3") || Has("libssl.so.1.1"), "libssl3"),
            ]);
        }
    }

    /// <summary>The same for a window.</summary>
    public static string MissingForWindow => Join([.. ForWindow.Select(static l => (Has(l.File), l.Package))]);

    private static bool Has(string file) => NativeLibrary.TryLoad(file, out _);

    private static string Join((bool IsThere, string Package)[] libraries) => string.Join(", ", libraries.Where(static l => !l.IsThere).Select(static l => l.Package));
}
