using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// Tells with a toast what others have done for the player: sent a gift, asked to be friends, or said yes to it. What comes together is told
/// together, and nothing twice. Who was at a table hears of it on the way back, and of gifts also who was away.
/// </summary>
public sealed class FriendNews
{
    /// <summary>Seconds in which the names come, and what else is on its way.</summary>
    private const double Moment = 1;

    /// <summary>How others stand to the player since a moment ago.</summary>
    private readonly Dictionary<string, FriendStatus> changed = [];
    private Routine? telling;

    public FriendNews()
    {
        NetworkingPeer.AddEventListener(EventCode.OnReceiveGifting, _ => Hear());
        NetworkingPeer.AddEventListener(EventCode.OnFriendUpdate, OnFriendUpdate);

        // After a login the gifts are known before the muted players are, of whom nothing is told.
        Data.OnUpdateBlockDic += Hear;
        Data.OnOtherPlayer += changed.Clear;
    }

    /// <summary>Neither a table nor the lesson is open, nor the login with all that lies over it, such as a repair.</summary>
    private static bool IsFree => !Api.InRoom && PopupManager.currentPopup != null && !IsOpen(PopupType.SelectLogin) && !IsOpen(PopupType.Tutorial);

    /// <summary>The preference that holds when the newest gift was sent of which this player has heard.</summary>
    private static string ToldKey => $"GIFT_TOLD_{Me.UserId}";

    private static GiftingItem[] NewGifts
    {
        get
        {
            long told = Preferences.Current.GetLong(ToldKey);
            return [.. BadgeCounts.VisibleGifts(Data).Where(g => !g.IsRecv && g.TsSend > told && !Data.IsSilenced(g.FriendUserId))];
        }
    }

    private static bool IsOpen(PopupType screen) => PopupManager.GetPopup(screen) is { IsVisible: true };

    private void OnFriendUpdate(CustomParameter e)
    {
        var (id, status) = (e.Need<string>(FriendKey.OtherId), (FriendStatus)e.Need<byte>(FriendKey.Status));

        // The toast about the player's own request may say it already.
        if (status == FriendStatus.NotAccept || (status == FriendStatus.Ok && !FloatingTextController.IsShown("popup_accept_request")))
        {
            changed[id] = status;
            Hear();
        }
    }

    private void Hear()
    {
        foreach (string id in NewGifts.Select(static g => g.FriendUserId).Concat(changed.Keys))
        {
            Api.GetUserUnitFromUserId(id);
        }

        if (telling is not { Ended: false })
        {
            telling = Loop.Current.Start(Tell());
        }
    }

    private IEnumerable<Wait> Tell()
    {
        do
        {
            yield return Moment;
        }
        while (!IsFree);

        // Staff who look at the game as a player leave him his news.
        if (!Data.IsLogInAs)
        {
            TellGifts();
            TellFriends();
        }

        changed.Clear();
    }

    private static void TellGifts()
    {
        var gifts = NewGifts;
        if (gifts.Length == 0)
        {
            return;
        }

        Preferences.Current.Set(ToldKey, gifts.Max(static g => g.TsSend));

        // Who has the gifts open sees them come.
        if (PopupManager.currentPopup is not GiftingUserPopup)
        {
            Tell("friends_gift_txt", "friends_gifts_txt", [.. gifts.Select(static g => g.FriendUserId)]);
        }
    }

    /// <summary>Who has looked at the friends meanwhile has seen it there, and a request may have been taken back.</summary>
    private void TellFriends()
    {
        if (NotificationManager.instance.FriendCount > 0)
        {
            Tell("friends_asked_txt", "friends_asked_many_txt", Still(FriendStatus.NotAccept));
            Tell("friends_agreed_txt", "friends_agreed_many_txt", Still(FriendStatus.Ok));
        }

        string[] Still(FriendStatus status) =>
            [.. changed.Where(c => c.Value == status && Data.FriendDic.GetValueOrDefault(c.Key)?.Status == status && !Data.IsSilenced(c.Key)).Select(static c => c.Key)];
    }

    private static void Tell(string one, string many, string[] players)
    {
        if (players.Length > 1)
        {
            FloatingTextController.ShowFloatingText(many, ("count", players.Length));
        }
        else if (players.Length == 1)
        {
            // On a slow link the name may not be there yet.
            string name = Api.GetUserUnitFromUserId(players[0]).DisplayName;
            FloatingTextController.ShowFloatingText(one, ("name", name.Length > 0 ? name : LocalizationManager.GetText("friends_somebody_txt")));
        }
    }
}

public sealed partial class IngameManager
{
    public FriendNews friendNews { get; } = new();
}
