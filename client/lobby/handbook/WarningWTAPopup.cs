/*
 * Ticking it away clears IsWarningWTA, so PlayNow joins card-count games without asking.
 */
namespace Velmora.Client;

/// <summary>The card-count mode.</summary>
public sealed class WarningWTAPopup() : WarningPopup("playnow_cardcount_txt", "mode_note_count", "ui/cards.webp")
{
    protected override void Forget() => IngameManager.instance.IsWarningWTA = false;
}
