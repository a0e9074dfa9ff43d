using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Marks what leads to something new: a "!" that never tells how much it is.</summary>
public static class NotificationController
{
    public static void SetNotify(this Badge badge, int count) => badge.Count = Mark(count);

    public static void SetNotify(this GameButton button, int count) => button.Badge = Mark(count);

    public static void SetNotify(this Tab tab, int count) => tab.Badge = Mark(count);

    private static int Mark(int count) => count > 0 ? Badge.Alert : 0;
}
