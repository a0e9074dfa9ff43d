using Avalonia;
using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Toasts: a sentence that comes, stays a moment and goes, without a press. The newest stands on top, older ones give way downwards.</summary>
public sealed class FloatingTextController(Panel parent)
{
    public static FloatingTextController? instance;
    private FloatingText? newest;

    public List<FloatingText> listFloatingText { get; } = [];

    /// <summary>Shows the text of a key, with values where it names them.</summary>
    public static void ShowFloatingText(string key, params (string Name, object Value)[] values) => instance?.Show(LocalizationManager.GetText(key, values));

    public static bool IsShown(string key) => Find(key) != null;

    /// <summary>Takes a toast away that would lie over what comes next.</summary>
    public static void Hide(string key) => Find(key)?.IsVisible = false;

    /// <summary>What a toast says has been overtaken: if it still stands, it says the newer text instead.</summary>
    public static void Correct(string key, string newer)
    {
        if (Find(key) is { } toast)
        {
            toast.text.Text = LocalizationManager.GetText(newer);
            toast.Stay();
        }
    }

    private static FloatingText? Find(string key)
    {
        string text = LocalizationManager.GetText(key);
        return instance?.listFloatingText.Find(t => t.IsVisible && t.text.Text == text);
    }

    private void Show(string content)
    {
        if (newest is { IsVisible: true } && newest.text.Text == content)
        {
            newest.Stay();
            return;
        }

        FloatingText[] older = [.. listFloatingText.Where(static t => t.IsVisible)];
        var toast = newest = ObjectPool.InstantiateOrGetObject<FloatingText>();
        if (toast.Parent == null)
        {
            listFloatingText.Add(toast);
            parent.Children.Add(toast);
        }

        toast.Init(content);
        toast.Measure(Size.Infinity);
        foreach (var other in older)
        {
            other.MakeRoom(toast.DesiredSize.Height - toast.Margin.Top);
        }
    }
}
