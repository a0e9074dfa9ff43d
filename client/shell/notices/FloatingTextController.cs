namespace Velmora.Client;

/// <summary>Toasts: a sentence that comes, stays a moment and goes, without a press.</summary>
public sealed class FloatingTextController
{
    public static FloatingTextController? instance;

    /// <summary>Shows the text of a key. Each of <paramref name="listReplace"/> is replaced by the value beside it.</summary>
    public static void ShowFloatingText(
        string key, IReadOnlyList<string>? listReplace = null, IReadOnlyList<string>? listValue = null, string specificBefore = "", string specificAfter = "")
    {
    }
}
