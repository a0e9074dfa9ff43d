/*
 * Takes what the player types to the world chat. A press on send has to pass the wait and the
 * count of played hands, then Say tidies and checks the text, and Send starts the next wait and
 * either adds the line just to the list here or gives it to the server. The wait is kept in the
 * shared spam guard and not in this view, so ShowDelay picks up one that is still running when the
 * view is enabled.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The world chat: what is said, and the field to say something.</summary>
public partial class SocialChatController : View
{
    private const double TIMER_SEND = 7;
    private const double Step = 0.05;
    private const int MostLetters = 64;
    private const int MostEmoji = 3;

    private static readonly Results Refusals = new() { [ChatErrorCode.WorldChatIsRepairing] = Results.Toast("popup_currently_is_repairing_txt") };

    public SocialChatController()
    {
        InitializeComponent();
        chatField.PictureOf = AnimationText.PictureOf;
        // Emoji don't use up letters: with two of them typed the field takes 64 + 2 = 66
        // characters.
        chatField.TextChanged += (_, _) => chatField.MaxLength = MostLetters + EmojiCount;
        sendBtn.Click += (_, _) => PressSend();
        emojiBtn.Click += (_, _) => emojiPanel.IsVisible = !emojiPanel.IsVisible;
        emojiPicker.Picked += AddEmoji;
        SetupSelection();
    }

    private static ApplicationUser Player => Me;
    private static EliminateAccountSpamManager Guard => EliminateAccountSpamManager.Instance;
    private static int NeededHands => IngameManager.instance.configBanChat.minHandsForChatWorld;
    private static bool HasPlayedEnough => Player.UserStatistic.WinCount + Player.UserStatistic.LoseCount >= NeededHands;
    private int EmojiCount => Typed.Count(static c => AnimationText.PictureOf(c) != null);
    private string Typed => chatField.Text ?? "";

    public void PressSend()
    {
        if (Guard.delayTimer > Loop.Time)
        {
            return;
        }

        if (HasPlayedEnough)
        {
            Say();
            return;
        }

        // The needed number of hands is read again once the settings have come, so the second
        // check may let through a player whom the first held back.
        sendBtn.IsBusy = true;
        Config.GetChatSetting(() =>
        {
            sendBtn.IsBusy = false;
            if (!IsLive)
            {
                return;
            }

            if (HasPlayedEnough)
            {
                Say();
                return;
            }

            FloatingTextController.ShowFloatingText("popup_cant_chat_txt", ("hands", NeededHands));
        });
    }

    protected override void OnEnabled()
    {
        emojiPanel.IsVisible = false;
        BeginSelection();
        Run(ShowDelay());
        Run(IngameManager.instance.standings.Watch());
    }

    /// <summary>Who can't talk yet reads it before he types.</summary>
    protected override void OnTexts()
    {
        chatField.PlaceholderText = LocalizationManager.GetText("chat_hint");
        if (!HasPlayedEnough)
        {
            Config.GetChatSetting(() =>
            {
                if (IsLive && !HasPlayedEnough)
                {
                    chatField.PlaceholderText = LocalizationManager.GetText("popup_cant_chat_txt", ("hands", NeededHands));
                }
            });
        }
    }

    private void Say()
    {
        string text = AnimationText.Sent(Typed.Normalize().Trim());
        if (text.Length == 0)
        {
            return;
        }

        // Checked in the form that would be sent. After a refusal the text stays in the field and
        // no wait begins, so it can be mended at once.
        if (!ChatText.IsForWorld(text) || ClosingTag().IsMatch(text))
        {
            FloatingTextController.ShowFloatingText("invalidCharacters");
            return;
        }

        Send(AnimationText.WithOwnEmoji(text));
    }

    private void Send(string text)
    {
        string typed = Typed;
        if (text.Length == 0)
        {
            chatField.Text = "";
            return;
        }

        // The seven seconds count from here and not from the answer, so a line that the server
        // refuses costs them too.
        Guard.delayTimer = Loop.Time + TIMER_SEND;
        Run(ShowDelay());
        // A repeated line makes no call to the server: it is added to the player's own list, and
        // the field is emptied at once because there is no answer to wait for.
        if (Guard.IsSameMessage(true, text))
        {
            Guard.SetMessage(true, text);
            ChatManager.worldChatChannel.Add(ChatMessageData.Own(text));
            PressChatItem();
            chatField.Text = "";
            return;
        }

        // The guard remembers the line only when it has been taken. After a refusal the text is
        // still there, and trying again doesn't count as repeating it.
        Refusals.Send((ok, error) => Api.SendChat(ChatType.All, ChatKey.World, text, ok, error), _ =>
        {
            Guard.SetMessage(true, text);
            PressChatItem();

            // The player may write the next line already.
            if (Typed == typed)
            {
                chatField.Text = "";
            }
        });
        FabricTrackingManager.CustomEvent("Chat", ("ChatType", nameof(ChatType.All)));
    }

    /// <summary>
    /// The picture runs from 1 down to 0: with 3.5 seconds left it stands at 0.5. Without a wait
    /// the loop is skipped and the button is simply made ready.
    /// </summary>
    private IEnumerable<Wait> ShowDelay()
    {
        while (Guard.delayTimer > Loop.Time)
        {
            // In the place of the word, which keeps the button's width.
            (delayImg.IsVisible, sendBtn.IsEnabled, sendTxt.Opacity) = (true, false, 0);
            delayImg.Value = (Guard.delayTimer - Loop.Time) / TIMER_SEND;
            yield return Step;
        }

        (delayImg.IsVisible, sendBtn.IsEnabled, sendTxt.Opacity) = (false, true, 1);
    }

    private void AddEmoji(int set, EmojiItem emoji)
    {
        emojiPanel.IsVisible = false;
        // With three emoji typed a further pick adds nothing, but the panel still closes and the
        // field gets the focus back.
        if (EmojiCount < MostEmoji)
        {
            // Insert throws if the place lies behind the end of the text. The sign is a single
            // character, so the caret moves on by one.
            int caret = Math.Min(chatField.CaretIndex, Typed.Length);
            chatField.Text = Typed.Insert(caret, $"{AnimationText.SignOf(set, emoji.Id)}");
            chatField.CaretIndex = caret + 1;
        }

        chatField.Focus();
    }
}
