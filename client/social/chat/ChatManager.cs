using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// Hears what players and the game say, in the world and at the table, for the whole run. Everything is told in
/// <see cref="worldChatChannel"/> and <see cref="inGameChatChannel"/>; it has no screen.
/// </summary>
public sealed class ChatManager
{
    /// <summary>How many lines of the world a player can read back. Staff can read all.</summary>
    public const int MAX_MESSAGE_ITEM_COUNT_TO_SHOW = 60;

    private const int FirstLines = 90;

    private readonly ChatChannel world = new();
    private readonly ChatChannel ingameChatChannel = new();
    private Task<CustomOperationResponse?>? history;
    private int unseen;
    private bool isShown;

    /// <summary>The language in which the lines were asked for: those of computer players and of the game itself come translated.</summary>
    private SystemLanguage? language;

    public ChatManager()
    {
        NetworkingPeer.AddEventListener(EventCode.OnChat, OnRecieveChat);
        NetworkingPeer.AddEventListener(EventCode.OnChatPing, static _ => newChatMessageCount++);
    }

    public static ChatManager Instance => GameManager.instance.chatManager;
    public static ChatChannel worldChatChannel => Instance.world;

    /// <summary>The table at which the player sits or watches; emptied when the player leaves it.</summary>
    public static ChatChannel inGameChatChannel => Instance.ingameChatChannel;

    /// <summary>How much was said in the world since somebody looked. Whoever shows the world chat reads it and sets it back.</summary>
    public static int newChatMessageCount { get => Instance.unseen; set => Instance.unseen = value; }

    /// <summary>The last question for earlier lines; none before the first.</summary>
    public static Task<CustomOperationResponse?>? taskGetWorldChatHistory => Instance.history;

    /// <summary>The world chat is on the screen. Whoever shows it says so; while nobody does, what comes is counted and not kept.</summary>
    public static bool isWorldChatShown
    {
        get => Instance.isShown;
        set
        {
            Instance.isShown = value;
            if (value && Instance.language is { } language && language != LocalizationManager.SystemLanguage)
            {
                worldChatChannel.Clear();
                GetWorldChatHistory();
            }
        }
    }

    private static int MostLines => Data.applicationUser.UserRole < UserRole.User ? ChatChannel.MostLines : MAX_MESSAGE_ITEM_COUNT_TO_SHOW;

    /// <summary>Asks for earlier lines, unless somebody does already.</summary>
    /// <param name="skip">How many of the newest to pass over.</param>
    public static void GetWorldChatHistory(int skip = 0, int limit = FirstLines)
    {
        if (taskGetWorldChatHistory is not { IsCompleted: false })
        {
            Loop.Current.Enter(() => Instance.history = GetWorldChatHistoryAsync(skip, limit));
        }
    }

    /// <summary>The same, even if somebody asks already. The answer is empty when nothing could be asked; the lines stand in the channel by then.</summary>
    public static async Task<CustomOperationResponse?> GetWorldChatHistoryAsync(int skip, int limit)
    {
        Instance.language = LocalizationManager.SystemLanguage;
        var answer = await Api.GetListChatWorld(skip, limit, isWorldChatShown);
        foreach (object?[] row in answer?.ScriptData?.GetObjects(ChatKey.Lines)?.OfType<object?[]>() ?? [])
        {
            if (IsForMe(At<byte?>(row, 3, null)))
            {
                worldChatChannel.Add(ReadLine(row), MostLines);
            }
        }

        return answer;
    }

    private static ChatMessageData ReadLine(object?[] row) => new()
    {
        UserId = At(row, 0, ""),
        Message = At(row, 1, ""),
        TsSend = At(row, 2, 0L),
        displayName = At(row, 4, ""),
        avatarType = (UserAvatarType)At(row, 5, 0),
        avatarValue = At(row, 6, ""),
        vipExp = At(row, 7, 0),
        userRole = (UserRole)At(row, 8, (int)UserRole.User),
    };

    private static T At<T>(object?[] row, int place, T absent) => row.ElementAtOrDefault(place) is T value ? value : absent;

    private static bool IsForMe(byte? language) => language == null || language == (byte)LocalizationManager.SystemLanguage;

    private static void OnRecieveChat(CustomParameter e)
    {
        if (e.GetString(ChatKey.Text) is { } text)
        {
            Take(e, text, e.Get<byte?>(ChatKey.LanguageShow, null));
            return;
        }

        foreach (var (language, words) in e.GetCustomParameters(ChatKey.Texts)?.Parameters ?? [])
        {
            Take(e, words as string ?? "", language);
        }
    }

    private static void Take(CustomParameter e, string text, byte? language)
    {
        var line = new ChatMessageData
        {
            UserId = e.GetString(ChatKey.UserId) ?? "",
            Message = text,
            TsSend = e.GetLong(ChatKey.TsSend),
            displayName = e.GetString(ChatKey.DisplayName) ?? "",
            avatarType = (UserAvatarType)e.GetInt(ChatKey.AvatarType),
            avatarValue = e.GetString(ChatKey.AvatarValue) ?? "",
            vipExp = e.GetInt(ChatKey.VipExp),
            userRole = (UserRole)e.GetInt(ChatKey.UserRole, (int)UserRole.User),
        };
        switch ((ChatType)e.GetByte(ChatKey.Type))
        {
            case ChatType.All when IsForMe(language):
                Keep(e, line);
                break;
            case ChatType.System when IsForMe(language):
                Keep(e, line);
                IngameNotifyManager.ShowNotify(text);
                if (e.GetString(ChatKey.GiftCode) is { } code)
                {
                    GameManager.instance.reminders.TellOf(text, new(ActionInNotification.OPEN_GIFT_CODE, code));
                }

                newChatMessageCount += isWorldChatShown || !IsKept(e) ? 0 : 2;
                break;
            case ChatType.Room when Api.Room is { } room:
                inGameChatChannel.Add(line);
                if (!Data.IsSilenced(line.UserId))
                {
                    Api.OnRoomChat?.Invoke(room.ClientsRoom.GetValueOrDefault(line.UserId), text);
                }

                break;
        }
    }

    private static void Keep(CustomParameter e, ChatMessageData line)
    {
        if (isWorldChatShown && IsKept(e))
        {
            worldChatChannel.Add(line, MostLines);
        }
    }

    private static bool IsKept(CustomParameter e) => e.GetBool(ChatKey.IsKept, true);
}

public sealed partial class GameManager
{
    public ChatManager chatManager { get; } = new();
}
