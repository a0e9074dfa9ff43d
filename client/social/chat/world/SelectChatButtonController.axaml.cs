using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A button over the world chat that stands for one player. Name and portrait follow the player's record.</summary>
public partial class SelectChatButtonController : ItemView<UserUnit>
{
    public SelectChatButtonController() => InitializeComponent();

    /// <summary>Stands for everybody instead.</summary>
    public bool IsForAll { get; set; }

    /// <summary>What this player says is shown: there is nothing more to press. Keys stay on it, and lead on from there.</summary>
    public void SetHighLight(bool enable)
    {
        (highLightImg.IsVisible, mainBtn.IsHitTestVisible) = (enable, !enable);
        Classes.Set("chosen", enable);
    }

    protected override void Draw()
    {
        IsVisible = Item != null || IsForAll;
        (allTxt.IsVisible, player.IsVisible) = (IsForAll, !IsForAll);
        if (Item != null)
        {
            avatarImg.Init(Item);
        }
    }
}
