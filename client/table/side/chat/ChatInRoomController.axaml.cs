using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// What is said at the table, and the field to say something. It closes after the line of a player, who needs to see the table, and stays open for a
/// spectator.
/// </summary>
public partial class ChatInRoomController : View
{
    private const double TIMER_SHOW = 3;
    private readonly LineHeights heights;
    private ChatMessageData[] chatMessageItemLst = [];
    private ThirteenCardGamePlayMode gamePlayMode;
    private double timerHide;

    /// <summary>A line that didn't get through. It stands in the field when the panel opens again.</summary>
    private string unsent = "";

    public ChatInRoomController()
    {
        InitializeComponent();
        IsVisible = false;
        heights = new(textIn, PiecesOf);
        lines.Setup(() => new RichText { FontSize = textIn.FontSize }, (row, i) => row.Pieces = PiecesOf(chatMessageItemLst[i]));
        lines.RowSize = i => heights.Of(chatMessageItemLst[i], lines.CellWidth);
        closeBtn.Click += (_, _) => Hide();
        buttonSend.Click += (_, _) => PressSend();
    }

    private static ApplicationUser Player => Data.applicationUser;

    /// <summary>At tables that are open to all, only administrators can speak while they watch.</summary>
    private bool IsOnlyWatching =>
        Api is { IsLooker: true, Room.IsVisible: true } && gamePlayMode == ThirteenCardGamePlayMode.Normal && Player.UserRole != UserRole.Administrator;

    private static int NeededHands => IngameManager.instance.configBanChat.minHandsForLookerChat;

    /// <summary>Who plays here needs no earlier hands.</summary>
    private static bool IsTooNew =>
        Api.Room?.ClientsRoom.ContainsKey(Player.UserId) == false && Player.UserStatistic.WinCount + Player.UserStatistic.LoseCount < NeededHands;

    /// <summary>Why the player can't speak here.</summary>
    private string? Silence =>
        gamePlayMode == ThirteenCardGamePlayMode.Tournament ? LocalizationManager.GetText("popup_nochat_tournament_txt")
        : IsOnlyWatching ? LocalizationManager.GetText("spec_chat_disable_txt")
        : IsTooNew ? LocalizationManager.GetText("popup_cant_chat_txt", ("hands", NeededHands))
        : null;

    /// <summary>Nobody else gets to hear the player. A ban ends with its time, if it has one.</summary>
    private static bool IsBanned => Player.UserBan.BanChat is { IsBan: true } ban && (ban.TsExpired <= 0 || ban.TsExpired > Data.CurrentMillitime);

    public void Show(ThirteenCardGamePlayMode mode)
    {
        (gamePlayMode, IsVisible) = (mode, true);
        (chatField.Text, unsent) = (unsent, "");
        ShowField();
        OnTexts();
        TypeInto(chatField);
    }

    public void Hide() => IsVisible = false;

    protected override void OnEnabled()
    {
        var (api, data) = (Api, Data);
        Listen(OnRoomChat, h => api.OnRoomChat += h, h => api.OnRoomChat -= h);
        ListenAndCall(OnUpdateChat, h => data.OnUpdateBlockDic += h, h => data.OnUpdateBlockDic -= h);
    }

    protected override void OnFrame() => ShowField();

    protected override void OnTexts() => chatField.PlaceholderText = LocalizationManager.GetText(
        IngameManager.instance.IsMuteChatInroom ? "inroom_talk_muted" : "inroom_talk_hint");

    private static List<TextPiece> PiecesOf(ChatMessageData line) =>
    [
        new($"{line.displayName}: ") { Brush = (IBrush?)Application.Current!.FindResource("TextGold"), IsBold = true },
        .. AnimationText.Pieces(MessageFilter.FilterMsg(line.Message)),
    ];

    /// <summary>While the panel is open, a player who watches may get a seat, and then can speak.</summary>
    private void ShowField()
    {
        silenceTxt.Text = Silence;
        (silenceTxt.IsVisible, form.IsVisible) = (silenceTxt.Text != null, silenceTxt.Text == null);
    }

    private void OnRoomChat(PhotonPlayer? player, string msg) => OnUpdateChat();

    /// <summary>With the talk switched off nothing new is read, and what was said at another table is gone.</summary>
    private void OnUpdateChat()
    {
        var heard = ChatManager.inGameChatChannel.Heard;
        chatMessageItemLst = [.. IngameManager.instance.IsMuteChatInroom ? heard.Intersect(chatMessageItemLst) : heard];
        lines.Refresh(chatMessageItemLst.Length, 1);
    }

    private void PressSend()
    {
        if (Api.Room is not { } room)
        {
            return;
        }

        string line = (chatField.Text ?? "").Normalize().Trim();
        if (line.Length is < Constance.MIN_LENGTH_CHAT or > Constance.MAX_LENGTH_CHAT)
        {
            FloatingTextController.ShowFloatingText("popup_noti_chat_length", ("chatMinLength", Constance.MIN_LENGTH_CHAT), ("chatMaxLength", Constance.MAX_LENGTH_CHAT));
        }
        else if (!ChatText.IsForRoom(line))
        {
            FloatingTextController.ShowFloatingText("invalidCharacters");
        }
        else if (Loop.Time < timerHide)
        {
            PopupManager.Tell("popup_noti_chat_onCD");
        }
        else
        {
            timerHide = Loop.Time + TIMER_SHOW;
            Send(room, line);
        }
    }

    private void Send(Room room, string line)
    {
        if (IngameManager.instance.IsMuteChatInroom)
        {
            ThirteenCardRoomPopup.instance?.OnSendChatOffline(line);
            chatField.Text = "";
            Hide();
            return;
        }

        if (IsBanned)
        {
            ChatManager.inGameChatChannel.Add(ChatMessageData.Own(line));
            Api.OnRoomChat?.Invoke(room.ClientsRoom.GetValueOrDefault(Player.UserId), line);
            chatField.Text = "";
        }
        else
        {
            string? typed = chatField.Text;
            Api.SendChat(ChatType.Room, ChatKey.Room(room.RoomId), line, answer =>
            {
                if (answer.Result != (short)ChatErrorCode.Ok)
                {
                    unsent = line;
                }
                else if (chatField.Text == typed)
                {
                    // Otherwise the player is already writing the next line.
                    chatField.Text = "";
                }
            },
            _ => unsent = line);
            FabricTrackingManager.CustomEvent("Chat", ("ChatType", nameof(ChatType.Room)));
        }

        if (!Api.IsLooker)
        {
            Hide();
        }
    }
}
