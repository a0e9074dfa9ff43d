using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What keeps the game from starting on this machine, in words that tell the player what to do about it.</summary>
/// <param name="key">Its texts are this with "_title" and "_message".</param>
/// <param name="message">For the log.</param>
public sealed class StartFault(string key, string message) : Exception(message)
{
    public string TitleKey => $"{key}_title";
    public string Text => LocalizationManager.GetText($"{key}_message", ("folder", DataFolder.Root));
}
