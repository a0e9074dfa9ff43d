/*
 * Lists what can be thrown at one player and sends the choice. Show builds a cell for each item
 * that isn't under repair, PressMain starts the ten-second pause and throws, and OnFrame draws
 * what is left of the pause over the cells. The pause is static, so opening the card of another
 * player doesn't end it.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What can be thrown at a player, on the card that tells of that player.</summary>
public partial class SelectTomatoController : View
{
    private const double Cooldown = 10;

    /// <summary>Until when nothing can be thrown, at any player.</summary>
    private static double nextTimerCanPlay;

    private string currentUserIdSelect = "";
    private double shown;

    public SelectTomatoController() => InitializeComponent();

    /// <param name="userId">Who is thrown at.</param>
    public void Show(string userId)
    {
        (IsVisible, currentUserIdSelect) = (true, userId);
        cells.Children.Clear();
        foreach (var item in Config.selectTomatoItems.Where(static i => !i.isRepairing))
        {
            var cell = new SelectTomatoItemController(item);
            cell.Pressed += () => PressMain(item);
            cells.Children.Add(cell);
        }

        // OnFrame works with values from 0 to 1, so -1 can't match and the newly built cells get
        // their cover in the next frame.
        shown = -1;
    }

    public void Hide() => IsVisible = false;

    protected override void OnFrame()
    {
        // Four seconds after a throw, 6 / 10 gives 0.6; when the pause is over, the clamp holds it
        // at 0.
        double left = Math.Clamp((nextTimerCanPlay - Loop.Time) / Cooldown, 0, 1);
        if (left != shown)
        {
            shown = left;
            foreach (var cell in cells.Children.Cast<SelectTomatoItemController>())
            {
                cell.Cover(left);
            }
        }
    }

    private void PressMain(SelectTomatoItem item)
    {
        if (Loop.Time < nextTimerCanPlay)
        {
            return;
        }

        // The pause starts ahead of the muted branch, so a throw that isn't sent to the room costs
        // it too.
        nextTimerCanPlay = Loop.Time + Cooldown;
        PopupManager.HideCurrentPopup();
        if (IngameManager.instance.IsMuteChatInroom)
        {
            ThirteenCardRoomPopup.instance?.OnThrowInteractionOffline((short)item.id, currentUserIdSelect);
            return;
        }

        Api.SendRPCForRoom(new()
        {
            [SideMessageKey.Type] = (byte)RPCType.ThrowTomato,
            [SideMessageKey.Id] = (short)item.id,
            [SideMessageKey.Target] = currentUserIdSelect,
        });
        FabricTrackingManager.CustomEvent("ThrowTomato", ("Id", item.id));
    }
}
