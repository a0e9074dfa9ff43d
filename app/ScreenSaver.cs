using System.Runtime.InteropServices;
using Tmds.DBus.Protocol;
using Velmora.Runtime;

namespace Velmora.App;

/// <summary>
/// Keeps the screen from going dark while somebody plays: a player may watch for longer than it waits. Desktops are asked over
/// their bus, a bare X server directly. Both take the wish back when the connection that told it closes, also after a crash.
/// </summary>
internal sealed class ScreenSaver
{
    private const string Name = "org.freedesktop.ScreenSaver";
    private DBusConnection? bus;
    private nint display;

    public void Hold()
    {
        Release();
        HoldServer();
        _ = HoldDesktop();
    }

    public void Release()
    {
        bus?.Dispose();
        bus = null;
        if (display != 0)
        {
            _ = XCloseDisplay(display);
            display = 0;
        }
    }

    private async Task HoldDesktop()
    {
        if (DBusAddress.Session is not { } address)
        {
            return;
        }

        try
        {
            var own = bus = new DBusConnection(address);
            await own.ConnectAsync();
            await own.CallMethodAsync(Inhibit(own));
        }
        catch (Exception e) when (e is DBusConnectionException or DBusMessageException or ObjectDisposedException)
        {
            Log.Info($"The desktop keeps its screen saver: {e.Message}");
        }
    }

    private static MessageBuffer Inhibit(DBusConnection bus)
    {
        using var writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Name, "/org/freedesktop/ScreenSaver", Name, "Inhibit", "ss");
        writer.WriteString("Velmora");
        writer.WriteString("A game is played");
        return writer.CreateMessage();
    }

    private void HoldServer()
    {
        try
        {
            display = XOpenDisplay(0);
            if (display != 0)
            {
                XScreenSaverSuspend(display, 1);
                _ = XFlush(display);
            }
        }
        catch (DllNotFoundException)
        {
            // Only desktops go without this library, and they are asked otherwise.
        }
    }

    [DllImport("libX11.so.6")]
    private static extern nint XOpenDisplay(nint name);

    [DllImport("libX11.so.6")]
    private static extern int XCloseDisplay(nint display);

    [DllImport("libX11.so.6")]
    private static extern int XFlush(nint display);

    [DllImport("libXss.so.1")]
    private static extern void XScreenSaverSuspend(nint display, int isSuspended);
}
