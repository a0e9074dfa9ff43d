namespace Velmora.Runtime;

/// <summary>Where everything lies that the program writes. Until the program names a folder (as in tests) it is a temporary one.</summary>
public static class DataFolder
{
    private static string? root;

    public static string Root => root ??= Directory.CreateTempSubdirectory("data-").FullName;

    /// <summary>Makes the folder and opens both stores in it.</summary>
    public static void Use(string path)
    {
        root = Path.GetFullPath(path);
        if (OperatingSystem.IsWindows())
        {
            Directory.CreateDirectory(root);
        }
        else
        {
            Directory.CreateDirectory(root, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        }

        Preferences.Current = new Preferences(new PrivateFile(Path.Combine(root, "preferences.json")));
        Preferences.Protected = new Preferences(new PrivateFile(Path.Combine(root, "protected.bin"), Path.Combine(root, "protected.key")));
    }

    /// <summary>Writes what is still waiting: the last thing that the program does.</summary>
    public static void Save()
    {
        Preferences.Current.Save();
        Preferences.Protected.Save();
    }

    /// <summary>A folder inside, made when missing.</summary>
    public static string Folder(string name) => Directory.CreateDirectory(Path.Combine(Root, name)).FullName;
}
