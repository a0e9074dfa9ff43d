/*
 * Ticking it away clears IsWarning1234, so PlayNow joins basic games without asking.
 */
namespace Velmora.Client;

/// <summary>The basic mode.</summary>
public sealed class Warning1234Popup() : WarningPopup("playnow_classic_txt", "mode_note_classic", "ui/mascot.webp")
{
    protected override void Forget() => IngameManager.instance.IsWarning1234 = false;
}
