/*
 * Shows one chat line of a recorded hand: setting Item fills the avatar, the text and the time,
 * and a click on the row opens the profile of whoever said it.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A line that was said at the table of a recorded hand.</summary>
public partial class SimulateChatItemController : View
{
    public SimulateChatItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => Profile.Open(Item!.SimulateDetailPlayer.UserId);
    }

    public SimulateDetailOnChatStep? Item
    {
        get;
        set
        {
            field = value;
            // Null fills in nothing: the row keeps the look of its last line.
            if (value != null)
            {
                uIAvatar.Init(Api.GetUserUnitFromUserId(value.SimulateDetailPlayer.UserId));
                messageTxt.Pieces = AnimationText.Pieces(value.Message);
                createTxt.Text = CustomDateTime.ToText(value.TsCreate);
            }
        }
    }
}
