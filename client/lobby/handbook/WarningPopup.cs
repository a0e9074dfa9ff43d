namespace Velmora.Client;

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
