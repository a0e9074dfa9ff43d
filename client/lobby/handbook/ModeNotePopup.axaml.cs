using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How a mode is played, told until the player has ticked it away.</summary>
public abstract partial class ModeNotePopup : PopupBase
{
    private readonly (string Title, string Text, string Ok) keys;

    /// <param name="keys">Of the texts.</param>
    protected ModeNotePopup((string Title, string Text, string Ok) keys, string pictureAddress)
    {
        InitializeComponent();
        this.keys = keys;
        picture.Source = Runtime.Content.Picture(pictureAddress);
        ok.Click += (_, _) => PressOk();
    }

    /// <summary>The player has had enough of this note.</summary>
    public bool IsTicked { get => dontReshowThisSessionToggle.IsChecked == true; set => dontReshowThisSessionToggle.IsChecked = value; }

    protected TitlePanel Frame => panel;

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        IsTicked = false;
    }

    public void PressOk()
    {
        if (IsTicked)
        {
            Forget();
        }

        Close();
        OnConfirmed();
    }

    /// <summary>Never again.</summary>
    protected abstract void Forget();

    protected virtual void OnConfirmed() { }

    protected override void OnTexts()
    {
        panel.Header = LocalizationManager.GetText(keys.Title);
        content.Text = LocalizationManager.GetText(keys.Text);
        ok.Content = LocalizationManager.GetText(keys.Ok);
    }
}

/// <summary>A note before a game is joined: closing it joins none.</summary>
public abstract class WarningPopup(string title, string text, string picture) : ModeNotePopup((title, text, "general_playnow_txt"), picture)
{
    private Action? eventJoin;

    /// <param name="data">The join that goes on when the player has agreed.</param>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        eventJoin = data.ElementAtOrDefault(0) as Action;
    }

    protected override void OnConfirmed() => eventJoin?.Invoke();
}

/// <summary>The card-count mode.</summary>
public sealed class WarningWTAPopup() : WarningPopup("playnow_cardcount_txt", "mode_note_count", "ui/cards.webp")
{
    protected override void Forget() => IngameManager.instance.IsWarningWTA = false;
}

/// <summary>The basic mode.</summary>
public sealed class Warning1234Popup() : WarningPopup("playnow_classic_txt", "mode_note_classic", "ui/mascot.webp")
{
    protected override void Forget() => IngameManager.instance.IsWarning1234 = false;
}

/// <summary>The annihilation mode, told at the table: the note stays until it is confirmed.</summary>
public sealed class AnnihilationInstructionPopup : ModeNotePopup
{
    public AnnihilationInstructionPopup()
        : base(("playnow_annihilation_txt", "mode_note_duel", "mode_note_ok_btn"), "object/swords.webp") => Frame.CanClose = false;

    public override bool CanClose => false;

    protected override void Forget() => Api.ShowAnnihilation(true);
}
