using Avalonia;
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

    /// <summary>Seconds after which the farms are asked for again: pigs get hungry, pens break, and friends help each other.</summary>
    private const double Pause = 30;

    private FriendFarm[] farms = [];
    private string chosen = "";
    private bool isEnough;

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
        RunEvery(Pause, Ask);
    }

    /// <summary>All farms. Their order stays while the page is open, so that nobody moves away from under the pointer.</summary>
    internal void Setup(FriendFarms told)
    {
        var places = farms.Index().ToDictionary(static f => f.Item.UserId, static f => f.Index);
        farms = [.. told.Friends.OrderBy(f => places.GetValueOrDefault(f.UserId, int.MaxValue))];
        if (!Array.Exists(farms, f => f.UserId == chosen))
        {
            chosen = (Array.Find(farms, static f => f.NeedsHelp) ?? farms.FirstOrDefault())?.UserId ?? "";
        }

        (list.IsVisible, isEnough) = (true, told.IsEnough);
        Refresh();
    }

    protected override void OnTexts() => Draw();

    private void Ask() => Api.GetFriendsPigFarm(
        told =>
        {
            if (IsLive)
            {
                Setup(told);
            }
        },
        _ =>
        {
            // Who sees them already is not bothered.
            if (IsLive && !list.IsVisible)
            {
                PopupManager.TellError();
            }
        });

    private void Choose(string friend)
    {
        chosen = friend;
        Refresh();
    }

    private void Refresh()
    {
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
            var pen = new PigstyFarmController { indexPigsty = pens.Children.Count, IsFriends = true };
            pen.eventUpdateFarm += Ask;
            pens.Children.Add(pen);
        }

        foreach (var (i, pen) in shown.Pigsties.Index())
        {
            ((PigstyFarmController)pens.Children[i]).Setup(pen);
        }

        (helpBtn.IsVisible, huntBtn.IsVisible) = (shown.IsHungry, shown.IsBroken);
        deeds.IsVisible = shown.NeedsHelp && !isEnough;
        stateTxt.IsVisible = !deeds.IsVisible;
        stateTxt.Text = LocalizationManager.GetText(shown.IsVisited ? "farm_visited_txt" : shown.NeedsHelp ? "farm_enough_txt" : "farm_well_txt");
    }

    private void LookAfter(GameButton pressed, Action<string, Visual, Action<FriendFarms>, ErrorCallback> ask)
    {
        if (helpBtn.IsBusy || huntBtn.IsBusy)
        {
            return;
        }

        pressed.IsBusy = true;
        ask(
            chosen,
            pens,
            told =>
            {
                pressed.IsBusy = false;
                MusicManager.PlaySFS(MusicType.ClaimAchievementSFX);
                farms = [.. farms.Select(f => Array.Find(told.Friends, t => t.UserId == f.UserId) ?? f)];
                isEnough = told.IsEnough;
                Refresh();
            },
            refused =>
            {
                pressed.IsBusy = false;
                if (refused == null)
                {
                    PopupManager.TellError();
                }
                else
                {
                    Refusals.FollowAnswer(refused);
                }

                // What is shown was no longer so, or the answer was lost.
                Ask();
            });
    }
}
