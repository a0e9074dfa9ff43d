using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// A line of the world chat: who says it, and how he stands. It leads to his profile, staff can silence him, and a gift that is thrown
/// into the chat is taken by its bubble.
/// </summary>
public partial class ChatMessageItemController : View
{
    private const int FirstShownVip = 5;
    private const int HighVip = 10;
    private const int HighestVip = 13;

    /// <summary>Only the masters are named with their place.</summary>
    private const int FirstMaster = 17;
    private const int FirstSaint = 20;

    private static readonly Results Refusals = new()
    {
        [GiftingEventErrorCode.GiftIdInvalid] = Results.Toast("gifting_worldchat_item_does_not_exists_txt"),
        [GiftingEventErrorCode.GiftHasReceived] = Results.Toast("gifting_worldchat_duplicate_claim_txt"),
        [GiftingEventErrorCode.GiftIsMine] = Results.Toast("gifting_worldchat_self_claim_txt"),
        [GiftingEventErrorCode.GiftReceiveLimited] = Results.Toast("gifting_worldchat_popup_txt"),
    };

    public ChatMessageItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => PressMain();
        mainBtn.Click += (_, _) => PressMessage();
        buttonBanChat.Click += (_, _) => OnAdminBanChat();
    }

    public ChatMessageData? chatMessageData
    {
        get;
        set
        {
            field = value;
            OnChangeLine();
        }
    }

    private static ApplicationUser Player => Data.applicationUser;

    /// <summary>What is read of a line: players' words without those that are not wanted, staff's as they are.</summary>
    public static List<TextPiece> PiecesOf(ChatMessageData line) => AnimationText.Pieces(
        line.userRole < UserRole.User || AnimationText.TextHasGifting(line.Message) ? line.Message : MessageFilter.ValidateMessage(line.Message),
        replaceGift: true);

    /// <summary>The sender's place among the best has changed.</summary>
    public void UpdateMMRMember()
    {
        var member = chatMessageData == null ? null : Data.MMRMemberDic.GetValueOrDefault(chatMessageData.UserId);
        var rank = member == null ? null : Config.GetCurrentRankItem(member.OldMMR);
        imageBgRank.IsVisible = rank?.Id >= FirstMaster;
        if (imageBgRank.IsVisible)
        {
            mmrMemberTxt.Text = $"{LocalizationManager.GetText(rank!.WorldChatNameKey)} #{member!.RankId + 1}";
            imageBgRank.Classes.Set("red", rank.Id >= FirstSaint);
            imageBgRank.Classes.Set("blue", rank.Id < FirstSaint);
        }
    }

    protected override void OnTexts() => OnChangeLine();

    private void OnChangeLine()
    {
        if (chatMessageData is not { } line)
        {
            return;
        }

        bool isGame = line.UserId.Length == 0;
        (uIAvatar.IsVisible, gameImg.IsVisible) = (!isGame, isGame);
        if (!isGame)
        {
            uIAvatar.Init(RecordOf(line));
        }

        displayNameTxt.Text = isGame ? LocalizationManager.GetText("chat_game_name") : line.displayName;
        sendDateTxt.Text = DateTimeOffset.FromUnixTimeMilliseconds(line.TsSend).ToLocalTime().ToString("HH:mm", CultureInfo.InvariantCulture);
        msgTxt.Pieces = PiecesOf(line);
        buttonBanChat.IsVisible = !isGame && Player.UserRole < UserRole.Moderazor && line.userRole != UserRole.Administrator;
        bool isGift = AnimationText.TextHasGifting(line.Message);
        (giftImg.IsVisible, mainBtn.IsHitTestVisible) = (isGift, isGift);
        Classes.Set("gift", isGift);
        UpdateVipExp(line);
        UpdateMMRMember();

        // Where only the name or the time has changed, what stands beside them would stay where it was.
        senderPanel.InvalidateMeasure();
        headPanel.InvalidateMeasure();
    }

    /// <summary>The record that all share. A new one begins with what the line tells, so that nobody is without a face meanwhile.</summary>
    internal static UserUnit RecordOf(ChatMessageData line)
    {
        var unit = Api.GetUserUnitFromUserId(line.UserId);
        if (unit.DisplayName.Length == 0)
        {
            (unit.DisplayName, unit.UserAvatar.AvatarType, unit.UserAvatar.Value) = (line.displayName, line.avatarType, line.avatarValue);
        }

        return unit;
    }

    private void UpdateVipExp(ChatMessageData line)
    {
        int level = IngameManager.instance.vipConfigGame.GetVipLevelItem(line.vipExp).Level;
        bool isGame = line.UserId.Length == 0;
        bool isAdmin = !isGame && line.userRole == UserRole.Administrator;
        Classes.Set("admin", isAdmin);
        Classes.Set("vip13", isGame || (!isAdmin && level >= HighestVip));
        Classes.Set("vip10", !isAdmin && level is >= HighVip and < HighestVip);
        imageBgVip.IsVisible = level >= FirstShownVip;
        textVipLevel.Text = $"VIP {level}";
    }

    private void PressMain()
    {
        if (chatMessageData is { } line)
        {
            Profile.Open(line.UserId);
        }
    }

    private void PressMessage()
    {
        // From the line as it came: what is shown may hide a part of the number behind hearts.
        if (chatMessageData is { } line && AnimationText.GiftOf(line.Message) is { } giftOId)
        {
            Deal.Claim(mainBtn, (ok, error) => Api.LootGifting(giftOId, ok, error), refusals: Refusals);
        }
    }

    private void OnAdminBanChat()
    {
        var line = chatMessageData!;
        PopupManager.ShowPopup(PopupType.A_BanChatUser, [line.UserId, line.displayName, line.Message]);
    }
}
