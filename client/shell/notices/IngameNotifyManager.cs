using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The banner for the system's messages.</summary>
public sealed class IngameNotifyManager
{
    public static IngameNotifyManager? instance;

    public IngameNotifyManager(Stage stage) => stage.Front.Children.Add(ingameNotifyController);

    public IngameNotifyController ingameNotifyController { get; } = new();

    public static void ShowNotify(string notifyMsg) => instance?.ingameNotifyController.Show(notifyMsg);
}
