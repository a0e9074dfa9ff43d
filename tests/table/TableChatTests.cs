/*
 * Checks the chat at a table with computer players: which lines become bubbles, which enter the
 * message list, and who is kept from speaking or being heard. Say types into the panel and presses
 * its button; Bubbles, Heard and Toast read the outcome back from the screen and from shared
 * static objects. Whatever has to cross to the server or fade away needs time passed on
 * table.World before it is checked. The tests change mute, ban and block settings as they go, so
 * the order of their steps matters.
 */
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public sealed class TableChatTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so no test sees the table of another.
    /// </summary>
    private readonly PlayedTable table = new(ThirteenCardGameMode.BasicMode);

    public void Dispose() => table.Dispose();

    private static string? Toast => FloatingTextController.instance!.listFloatingText.LastOrDefault(static t => t.IsVisible)?.text.Text;
    private static string[] Heard => [.. ChatManager.inGameChatChannel.messages.Select(static l => l.Message)];
    private ChatInRoomController Panel => table.Screen.chatInRoomController;
    /// <summary>
    /// Searched anew at each read and limited to live bubbles, so a faded one drops out of the next
    /// result.
    /// </summary>
    private string[] Bubbles => [.. table.Screen.GetVisualDescendants().OfType<ChatTextController>().Where(static b => b.IsLive).Select(static b => b.msgTxt.PlainText)];

    [AvaloniaFact]
    public void Others_greet_and_the_own_line_stands_in_a_bubble_for_a_while()
    {
        // Waits for a computer player's greeting before anything is said here, so that Bubbles[0]
        // is surely not the player's own line.
        table.StepUntil(() => Bubbles.Length > 0, 8);
        Assert.Contains(Bubbles[0], TableWords.Hello);
        table.Screen.chatBtn.Press();
        table.World.Pass(0.1);
        Assert.True(Panel.chatField.IsFocused);
        Say("it's me, chào cả bàn");
        Assert.False(Panel.IsVisible);
        table.World.Pass(0.5);
        Assert.Contains("it's me, chào cả bàn", Bubbles);
        Assert.Contains("it's me, chào cả bàn", Heard);

        // Only half a second after the first line, so a message box comes up. It has to be hidden
        // before the test goes on.
        Say("ván mới nha");
        Assert.IsType<MessageBoxPopup>(PopupManager.currentPopup);
        PopupManager.HideCurrentPopup();
        // 0.5 + 3.7 = 4.2 seconds after it was said, the first line must have left its bubble.
        table.World.Pass(3.7);
        Assert.DoesNotContain("it's me, chào cả bàn", Bubbles);

        // "a" has one character where two are the least. "[a]" has three, so its length passes and
        // the brackets are what is refused.
        foreach (var (text, told) in new[] { ("a", "popup_noti_chat_length"), ("[a]", "invalidCharacters") })
        {
            Say(text);
            Assert.Equal(LocalizationManager.GetText(told, ("chatMinLength", 2), ("chatMaxLength", 64)), Toast);
        }

        // With the talk switched off the player hears nobody, and nobody hears the player.
        IngameManager.instance.IsMuteChatInroom = true;
        // Counted after the mute, so an unchanged length shows that the next line got a bubble but
        // never entered the list.
        int heard = Heard.Length;
        Say("một mình");
        table.World.Pass(0.3);
        Assert.Equal((true, heard), (Bubbles.Contains("một mình"), Heard.Length));

        PopupManager.Replace(PopupType.MainScreen, isAll: true);
        Assert.Empty(Heard);
    }

    /// <summary>A banned player talks on without noticing it, until the ban is over.</summary>
    [AvaloniaFact]
    public void A_banned_player_is_heard_again_when_the_time_is_over()
    {
        var told = new List<string?>();
        // Collects what the server sends to this client, unlike Heard, which also holds lines the
        // client added itself.
        NetworkingPeer.AddEventListener(EventCode.OnChat, e => told.Add(e.GetString(ChatKey.Text)));
        var data = GameManager.instance.dataCenter;
        (data.applicationUser.UserBan.BanChat.IsBan, data.applicationUser.UserBan.BanChat.TsExpired) = (true, data.CurrentMillitime + 5_000);
        Say("một");
        // No time has passed since Say, so the line stands in the list without an answer from the
        // server.
        Assert.Equal("một", Heard[^1]);
        table.World.Pass(3);
        IngameManager.instance.IsMuteChatInroom = true;
        Say("tự nói");
        table.World.Pass(0.3);
        Assert.Equal((true, "một"), (Bubbles.Contains("tự nói"), Heard[^1]));
        IngameManager.instance.IsMuteChatInroom = false;
        // 3 + 0.3 + 3 = 6.3 seconds are now gone, more than the 5 of the ban.
        table.World.Pass(3);
        Say("một hai");
        table.World.Pass(0.5);
        // Had the server passed on "một" during the ban, it would stand here beside "một hai".
        // Greetings are left out, and Distinct folds repeats, so the check is which lines came,
        // not how often.
        Assert.Equal(["một hai"], told.Where(static t => t?.StartsWith("một", StringComparison.Ordinal) == true && !TableWords.Hello.Contains(t)).Concat(told.Where(static t => t == "một hai")).Distinct());
    }

    [AvaloniaFact]
    public void Who_watches_speaks_after_enough_hands_and_with_the_talk_switched_off_at_nobodys_seat()
    {
        table.Screen.PressLookerJoinRoom();
        table.World.Pass(0.5);
        var tables = table.World.Server.Game.Get<Tables>();
        // A computer player takes the seat that was left. Seating has to run on the server, inside
        // the room's own Run.
        table.World.Server.Do(() => table.Room.Run(() => table.Room.Sit(tables.Computers.TakePlayer(0)!)));
        table.StepUntil(() => table.Screen.SeatOf(0)!.Item != null, 5);
        PhotonNetworkAPI.instance.Room!.IsVisible = false;
        table.Screen.chatBtn.Press();
        Assert.Equal((LocalizationManager.GetText("popup_cant_chat_txt"), false), (Panel.silenceTxt.Text, Panel.form.IsVisible));
        GameManager.instance.dataCenter.applicationUser.UserStatistic.WinCount = IngameManager.instance.configBanChat.minHandsForLookerChat;
        // The panel stays open while the count changes; one step is enough for it to show the
        // form.
        table.World.Step();
        Assert.True(Panel.form.IsVisible);
        IngameManager.instance.IsMuteChatInroom = true;
        Say("một mình");
        table.World.Pass(0.3);
        // The emptied field shows that the line was taken, yet a watcher has no seat for a bubble
        // to stand at.
        Assert.Equal((true, "", false), (PhotonNetworkAPI.instance.IsLooker, Panel.chatField.Text, Bubbles.Contains("một mình")));
    }

    [AvaloniaFact]
    public void A_watcher_lights_the_mark_of_the_chat_unless_he_is_blocked()
    {
        var (game, data) = (table.World.Server.Game, GameManager.instance.dataCenter);
        var watcher = game.Get<Tables>().Computers.All.First(c => game.Get<Tables>().RoomOf(c) == null);
        data.BlockItemDic[watcher.Id] = new() { UserId = watcher.Id };
        // The tuple is evaluated from left to right: IsLit runs while the block still holds, and
        // only then does Remove lift it.
        Assert.Equal((false, true), (IsLit(), data.BlockItemDic.Remove(watcher.Id)));
        Assert.True(IsLit());

        bool IsLit()
        {
            table.World.Server.Do(() => game.Get<Chat>().TellRoom(table.Room, watcher, "hay quá"));
            table.World.Pass(0.3);
            return table.Screen.goNotifyChatInroom.IsVisible;
        }
    }

    [AvaloniaFact]
    public void Only_one_panel_is_open_beside_the_table_and_its_button_closes_it_too()
    {
        // Each row starts from what the row before left open: chat after options swaps the two,
        // and chat pressed again leaves nothing open.
        var screen = table.Screen;
        (GameButton Press, bool Emoji, bool Chat, bool Options)[] steps =
        [
            (screen.emojiBtn, true, false, false), (screen.chatBtn, false, true, false), (screen.optionBtn, false, false, true), (screen.emojiBtn, true, false, false),
            (screen.optionBtn, false, false, true), (screen.chatBtn, false, true, false), (screen.chatBtn, false, false, false), (screen.emojiBtn, true, false, false), (screen.emojiBtn, false, false, false),
        ];
        foreach (var (i, (button, emoji, chat, options)) in steps.Index())
        {
            button.Press();
            // The index stands on both sides only so that a failure names its step.
            Assert.Equal((i, emoji, chat, options), (i, screen.selectEmojiController.IsVisible, Panel.IsVisible, screen.toggleHolder.IsVisible));
        }
    }

    /// <summary>The settings lie over the table too, with the same switch.</summary>
    [AvaloniaFact]
    public void The_options_tell_whether_there_is_sound_now()
    {
        NewSettingPopup.IS_SOUND_ON = false;
        table.Screen.optionBtn.Press();
        Assert.False(table.Screen.soundToggle.IsOn);
    }

    private void Say(string text)
    {
        // Sending closes the panel, and pressing the button while it is open would close it too,
        // so it is pressed only when the panel is hidden.
        if (!Panel.IsVisible)
        {
            table.Screen.chatBtn.Press();
        }

        Panel.chatField.Text = text;
        Panel.buttonSend.Press();
    }
}
