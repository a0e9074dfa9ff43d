using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The farms of the player's friends: one is chosen, and looked after if something is to be done there.</summary>
public partial class FriendFarmsController : View
{
    private static readonly Results Refusals = new()
    {
        [PlayerInfomationErrorCode.UserIsNull] = Results.Notice("farm_nofriend_txt"),
        [PlayerInfomationErrorCode.ItemInvalid] = Results.Notice("farm_late_txt"),
        [PlayerInfomationErrorCode.NoneLeftToday] = Results.Notice("farm_enough_txt"),
    };

    private FriendFarm[] farms = [];
    private string chosen = "";

    public FriendFarmsController()
    {
        InitializeComponent();
        list.Setup(() => new FriendFarmItemController(Choose), (row, i) => row.Show(farms[i], farms[i].UserId == chosen));
        helpBtn.Click += (_, _) => LookAfter(helpBtn, Api.HelpPig);
        huntBtn.Click += (_, _) => LookAfter(huntBtn, Api.HuntPig);
    }

    protected override void OnEnabled()
    {
        helpBtn.IsBusy = huntBtn.IsBusy = false;

        // Nobody is told to make friends before it is known that there are none.
        (farms, list.IsVisible) = ([], false);
        Draw();
        Api.GetFriendsPigFarm(Setup, static _ => PopupManager.TellError());
    }

    internal void Setup(FriendFarms told)
    {
        farms = told.Friends;
        if (!Array.Exists(farms, f => f.UserId == chosen))
        {
            chosen = (Array.Find(farms, static f => !f.IsVisited && (f.IsHungry || f.IsBroken)) ?? farms.FirstOrDefault())?.UserId ?? "";
        }

        list.IsVisible = true;
        list.Refresh(farms.Length);
        Draw();
    }

    protected override void OnTexts() => Draw();

    private void Choose(string friend)
    {
        chosen = friend;
        list.Refresh(farms.Length);
        Draw();
    }

    private void Draw()
    {
        var shown = Array.Find(farms, f => f.UserId == chosen);
        farm.IsVisible = shown != null;
        if (shown == null)
        {
            return;
        }

        while (pens.Children.Count < shown.Pigsties.Length)
        {
            pens.Children.Add(new PigstyFarmController { indexPigsty = pens.Children.Count, IsFriends = true });
        }

        foreach (var (i, pen) in shown.Pigsties.Index())
        {
            ((PigstyFarmController)pens.Children[i]).Setup(pen);
        }

        (helpBtn.IsVisible, huntBtn.IsVisible) = (shown.IsHungry, shown.IsBroken);
        deeds.IsVisible = !shown.IsVisited && (shown.IsHungry || shown.IsBroken);
        stateTxt.IsVisible = !deeds.IsVisible;
        stateTxt.Text = LocalizationManager.GetText(shown.IsVisited ? "farm_visited_txt" : "farm_well_txt");
    }

    private void LookAfter(GameButton pressed, Action<string, Action<FriendFarms>, ErrorCallback> ask)
    {
        if (helpBtn.IsBusy || huntBtn.IsBusy)
        {
            return;
        }

        pressed.IsBusy = true;
        ask(
            chosen,
            told =>
            {
                pressed.IsBusy = false;
                MusicManager.PlaySFS(MusicType.ClaimAchievementSFX);
                Setup(told);
            },
            refused =>
            {
                pressed.IsBusy = false;
                if (refused == null)
                {
                    PopupManager.TellError();
                    return;
                }

                // What is shown was no longer so.
                Refusals.Follow(refused);
                Api.GetFriendsPigFarm(Setup, static _ => { });
            });
    }
}
