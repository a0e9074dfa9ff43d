using System.Runtime.InteropServices;

namespace Velmora.App;

/// <summary>The program begins anew in its own place, as if it had just been called: a window system can be opened only once.</summary>
internal static partial class Restart
{
    /// <summary>Comes back only when it can't be done.</summary>
    public static int Run(string[] arguments) => Execute(Environment.ProcessPath!, [Environment.ProcessPath!, .. arguments, null]);

    [LibraryImport("libc", EntryPoint = "execv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Execute(string path, string?[] arguments);
}
