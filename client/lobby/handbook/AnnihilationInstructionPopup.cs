namespace Velmora.Client;

/// <summary>The annihilation mode, told at the table: the note stays until it is confirmed.</summary>
public sealed class AnnihilationInstructionPopup : ModeNotePopup
{
    public AnnihilationInstructionPopup()
        : base(("playnow_annihilation_txt", "mode_note_duel", "mode_note_ok_btn"), "object/swords.webp") => Frame.CanClose = false;

    public override bool CanClose => false;

    protected override void Forget() => Api.ShowAnnihilation(true);
}
