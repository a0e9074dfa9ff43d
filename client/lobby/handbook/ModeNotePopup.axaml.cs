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
