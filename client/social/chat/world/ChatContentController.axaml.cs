using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// What is said in the world, oldest first. New lines come into view while the player reads the end; further up the list stays where it is.
/// Administrators pull the list down beyond its top for earlier lines.
/// </summary>
public partial class ChatContentController : View
{
    private const int OlderLines = 50;
    private const int PingLines = 2;

    /// <summary>So near to its end the list counts as read to the end.</summary>
    private const double End = 4;

    /// <summary>So far the list is pulled for earlier lines.</summary>
    private const double OlderPull = 24;

    private readonly LineHeights heights;
    private ChatMessageData[] shown = [];
    private bool isNews;

    /// <summary>The list is about to go to its end.</summary>
    private bool isFollowing;

    public ChatContentController()
    {
        InitializeComponent();
        scrollRect.Setup(static () => new ChatMessageItemController(), (row, i) => row.chatMessageData = shown[i]);
        heights = new(probe, ChatMessageItemController.PiecesOf);
        scrollRect.RowSize = i => heights.Of(shown[i], probe.MaxWidth);
        scrollRect.DragEnded += OnEndDrag;
        scrollRect.SizeChanged += (_, e) => OnResize(e.PreviousSize.Height, e.NewSize.Height);
    }

    /// <summary>The lines have changed.</summary>
    public event Action? Changed;

    /// <summary>Only what this player says is shown; without one, what everybody says.</summary>
    public string? SpeakerId
    {
        get;
        set
        {
            bool isOther = value != field;
            field = value;
            if (isOther && IsLive)
            {
                ShowNewest();
            }
        }
    }

    private static ChatChannel World => ChatManager.worldChatChannel;

    private ChatMessageData[] Lines => [.. World.Heard.Where(l => SpeakerId == null || l.UserId == SpeakerId)];

    private bool IsAtEnd => isFollowing || scrollRect.Target > scrollRect.ContentSize - scrollRect.ViewSize - End;

    protected override void OnEnabled()
    {
        var (data, world) = (Data, World);
        Listen(OnAddedWorldChat, h => world.messages.onAdd += h, h => world.messages.onAdd -= h);
        Listen(OnUpdateWorldChat, h => world.onUpdateMessages += h, h => world.onUpdateMessages -= h);
        Listen(OnUpdateWorldChat, h => data.OnUpdateBlockDic += h, h => data.OnUpdateBlockDic -= h);
        Listen(OnUpdateWorldChat, h => data.OnUpdateMMRMemberDic += h, h => data.OnUpdateMMRMemberDic -= h);
        ChatManager.isWorldChatShown = true;
        NotificationManager.instance.ChatNotSeeCount = 0;
        ShowNewest();
        Api.SubscriberWorldChat(static _ => AskForMissed());
    }

    protected override void OnDisabled()
    {
        ChatManager.isWorldChatShown = false;
        Api.UnsubscriberWorldChat();
    }

    /// <summary>All that came since the last frame is shown at once.</summary>
    protected override void OnFrame()
    {
        if (isNews)
        {
            OnUpdateWorldChat();
        }

        if (scrollRect.IsDragging)
        {
            loadingIconTransf.IsVisible = Data.applicationUser.UserRole == UserRole.Administrator && scrollRect.Pull < -OlderPull;
        }
    }

    /// <summary>While nobody looked, lines were only counted.</summary>
    private static void AskForMissed()
    {
        if (ChatManager.newChatMessageCount > 0)
        {
            int missed = PingLines * ChatManager.newChatMessageCount;
            if (missed > ChatManager.MAX_MESSAGE_ITEM_COUNT_TO_SHOW)
            {
                // Between what is known and the newest lines some would be missing, which nobody asks for any more.
                World.Clear();
            }

            ChatManager.GetWorldChatHistory(0, Math.Min(missed, ChatManager.MAX_MESSAGE_ITEM_COUNT_TO_SHOW));
            ChatManager.newChatMessageCount = 0;
        }
    }

    private void ShowNewest()
    {
        (shown, isNews, isFollowing) = (Lines, false, false);
        scrollRect.Refresh(shown.Length, 1);
    }

    /// <summary>Buttons come and go above the lines: what the player reads stays where it is.</summary>
    private void OnResize(double before, double now)
    {
        if (before > 0)
        {
            scrollRect.Position += before - now;
        }
    }

    private void OnAddedWorldChat(ChatMessageData line) => isNews = true;

    private void OnUpdateWorldChat()
    {
        bool isAtEnd = IsAtEnd && !scrollRect.IsDragging;
        var before = shown;
        (shown, isNews) = (Lines, false);
        scrollRect.RefreshAround(shown.Length, i => Array.IndexOf(shown, before[i]));
        if (isAtEnd && !isFollowing)
        {
            isFollowing = true;
            Run(ScrollToBottom());
        }

        Changed?.Invoke();
    }

    private IEnumerable<Wait> ScrollToBottom()
    {
        // The list has its new length with the next frame.
        yield return Wait.Frame;
        isFollowing = false;
        scrollRect.GlideTo(scrollRect.ContentSize);
    }

    private void OnEndDrag()
    {
        if (loadingIconTransf.IsVisible)
        {
            Loop.Enter(async () => await GetOlder());
        }
    }

    private async Task GetOlder()
    {
        await ChatManager.GetWorldChatHistoryAsync(World.messages.Count, OlderLines);
        loadingIconTransf.IsVisible = false;
    }
}
