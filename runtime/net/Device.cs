using System.Diagnostics;
using System.Globalization;
using System.Net.NetworkInformation;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Input.Platform;
using Avalonia.Media.Imaging;
using Avalonia.VisualTree;

namespace Velmora.Runtime;

/// <summary>What the machine tells the game and does for it.</summary>
public static class Device
{
    private const string IdKey = "deviceid";
    private const string Call = "tel://";

    /// <summary>Two letters, as "vi"; not touched by the language of the game.</summary>
    public static string Language { get; set; } = CultureInfo.InstalledUICulture.TwoLetterISOLanguageName;

    public static bool IsReachable => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>Made once for each installation.</summary>
    public static string Id
    {
        get
        {
            string id = Preferences.Current.GetText(IdKey);
            if (id.Length == 0)
            {
                id = Guid.NewGuid().ToString();
                Preferences.Current.Set(IdKey, id);
                Preferences.Current.Save();
            }

            return id;
        }
    }

    /// <summary>Hands an address to the system; tests put their own here.</summary>
    public static Action<Uri> Launch { get; set; } = Open;

    /// <summary>Told of an address for which this machine has no program.</summary>
    public static Action<Uri>? NothingOpens { get; set; }

    /// <summary>Opens a web page, a new mail or a call outside the game; false for any other address, which is never opened.</summary>
    /// <param name="address">For a call "tel://" and the number, of which only the digits and a plus are taken.</param>
    public static bool OpenUrl(string address)
    {
        if (address.StartsWith(Call, StringComparison.Ordinal))
        {
            string number = string.Concat(address[Call.Length..].Where(static c => char.IsAsciiDigit(c) || c == '+'));

            // A telephone number is no host: behind slashes some numbers make no valid address, and others a different one.
            address = number.Any(char.IsAsciiDigit) ? $"tel:{number}" : "";
        }

        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("https" or "http" or "mailto" or "tel"))
        {
            Log.Warn("An address that is no web page was not opened.");
            return false;
        }

        try
        {
            Launch(uri);
            return true;
        }
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or InvalidOperationException or IOException)
        {
            Log.Error(e, "No program for web pages");
            NothingOpens?.Invoke(uri);
            return false;
        }
    }

    /// <summary>Puts a text on the clipboard of the window that shows <paramref name="near"/>.</summary>
    public static void Copy(Visual near, string text) => _ = TopLevel.GetTopLevel(near)?.Clipboard?.SetTextAsync(text);

    /// <summary>Where pictures go that the player takes. Until the program names a folder it is one of its own.</summary>
    public static string? PictureFolder { get; set; }

    private static string Pictures => Directory.CreateDirectory(PictureFolder ?? DataFolder.Folder("pictures")).FullName;

    /// <summary>Pictures that players share are at least so much larger than the stage, however small the window is.</summary>
    private const double LeastScale = 1.5;

    /// <summary>Saves a picture of the control as it stands for the player, and gives its path.</summary>
    /// <param name="folder">Where; among the player's own pictures if not told.</param>
    public static string Capture(Control control, string name, string? folder = null)
    {
        // What has just come or gone finds its place before the picture is taken.
        control.UpdateLayout();
        double scale = Math.Max(LeastScale, (control as Stage ?? control.FindAncestorOfType<Stage>())?.Scale ?? 1);
        using var picture = new RenderTargetBitmap(PixelSize.FromSize(control.Bounds.Size, scale), new Vector(96, 96) * scale);
        StampLayer.IsCaptured = true;
        try
        {
            picture.Render(control);
        }
        finally
        {
            StampLayer.IsCaptured = false;
        }

        string file = Path.Combine(folder ?? Pictures, Path.GetFileName(name));
        picture.Save(file, PngBitmapEncoderOptions.Default);
        return file;
    }

    /// <summary>Puts a copy of a picture among the player's own ones, and gives its path.</summary>
    public static string KeepPicture(string file, string name)
    {
        string kept = Path.Combine(Pictures, Path.GetFileName(name));
        File.Copy(file, kept, overwrite: true);
        return kept;
    }

    /// <summary>The address is one argument of the program and never passes a shell.</summary>
    private static void Open(Uri uri)
    {
        var start = OperatingSystem.IsWindows()
            ? new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true }
            : new ProcessStartInfo(OperatingSystem.IsMacOS() ? "open" : "xdg-open", [uri.AbsoluteUri]);
        if (Process.Start(start) is { } program)
        {
            Loop.Current.Enter(() => _ = Watch(program, uri));
        }
    }

    /// <summary>The program that looks for a browser ends soon if it finds none. One that runs longer is the browser itself.</summary>
    private static async Task Watch(Process program, Uri uri)
    {
        using (program)
        {
            using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(5));
            try
            {
                await program.WaitForExitAsync(patience.Token);
            }
            catch (OperationCanceledException)
            {
                return;
            }

            if (program.ExitCode != 0)
            {
                NothingOpens?.Invoke(uri);
            }
        }
    }
}
