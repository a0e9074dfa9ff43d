/*
 * Tests the table screen in two ways. Some tests run a PlayedTable, where the client plays against
 * its server; the others open a bare World and let TableSamples invoke the events, which puts the
 * table into an exact state without playing up to it. Both then look at the visual tree, the
 * popups and the flags of the controls. In a World nothing moves until time is passed, and some
 * checks rely on that to see a moment before an animation starts.
 */
using Avalonia;
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.Input;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

/// <summary>The card table as a player has it: the client and its server, with computer players at the other seats.</summary>
public class TableScreenTests
{
    /// <summary>
    /// Nothing is asserted here; what is compared during a hand is up to PlayHand.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(ThirteenCardGameMode.BasicMode, 3)]
    [InlineData(ThirteenCardGameMode.CardCountMode, 3)]
    [InlineData(ThirteenCardGameMode.AnnihilationMode, 3)]
    public void Whole_hands_show_what_the_server_holds(ThirteenCardGameMode mode, int hands)
    {
        using var table = new PlayedTable(mode);
        for (int i = 0; i < hands; i++)
        {
            table.PlayHand();
        }
    }

    [AvaloniaFact]
    public void Who_begins_because_of_the_3_of_spades_sees_that_the_first_play_must_hold_it()
    {
        // The first line is for the player.
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode, """
            3S 7S 7D 7H 9D 9H JD JH AD AH QH KH 2H
            4S 4C 5D 6H 3C 3D 8S 8C 10S 10C QS KS 2S
            5S 5C 4D 6D 6C 3H 8D 8H 10D 10H QC KC 2C
            6S 5H 7C 4H 9S 9C JS JC AS AC QD KD 2D
            """);
        table.Begin();
        // The player holds the 3S and so begins, but the buttons mean something only once the turn
        // has reached the screen.
        table.StepUntil(() => table.Screen.HasTurn);
        // Each card is raised alone, so 2H and AH would be good plays at any other time; here only
        // the 3S may turn the button golden.
        Assert.Equal(["3S"], Golden(table, "2H", "AH", "3S"));
    }

    [AvaloniaFact]
    public void A_double_click_raises_a_card_once_and_Enter_plays_it_even_after_a_look_at_the_chat()
    {
        using var world = new World();
        TableSamples.Play(world);
        var table = TableSamples.Table;
        var card = table.GetVisualDescendants().OfType<SpriteLayer>().SelectMany(static l => l.Sprites).Select(static s => s.Tag).OfType<ThirteenCardItemController>()
            .First(v => v.item == table.Hand.MyCards[^1]);
        // The card's place is relative to the card layer and has to be translated for a click in
        // the window. Two separate clicks would raise the card and lower it again, so a raised
        // card shows that the pair counted once.
        world.DoubleClick(table.Cards.TranslatePoint(card.Place - new Point(0, 60), world.Window)!.Value);
        Assert.True(card.IsSelected);

        // Click opens, back closes, click opens, click closes. If back had left the panel open,
        // the last click would open it and the assertion would fail.
        foreach (var look in new[] { table.chatBtn, table.emojiBtn })
        {
            world.Click(look);
            world.Pass(0.2);
            PopupManager.instance!.PressBack();
            world.Pass(0.6);
            world.Click(look);
            world.Pass(0.6);
            world.Click(look);
            Assert.False(table.chatInRoomController.IsVisible || table.selectEmojiController.IsVisible);
        }

        // Must be hidden beforehand, or its showing after Enter would prove nothing.
        Assert.False(table.loadingTransf.IsVisible);
        world.Window.KeyPressQwerty(PhysicalKey.Enter, RawInputModifiers.None);
        Assert.True(table.loadingTransf.IsVisible);
    }

    [AvaloniaFact]
    public void What_came_by_itself_goes_when_the_cards_are_dealt_and_what_the_player_has_opened_stays()
    {
        using var world = new World();
        TableSamples.Sit(world);
        // Opened first, so it lies beneath the two popups that come by themselves and is current
        // again only when both are gone.
        var settings = PopupManager.ShowPopup(PopupType.Setting);
        var ranks = IngameManager.instance.configGame.rankItems;
        // The last argument makes the difference: with true the popup goes at the deal, with
        // false, further down, it stays.
        PopupManager.ShowPopup(PopupType.Update, ["https://play.example.org", "2.0", "1.0", "", true]);
        PopupManager.ShowPopup(PopupType.ShieldUp, [ranks[5], ranks[6]]);
        TableSamples.Deal();
        Assert.Same(settings, PopupManager.currentPopup);

        // A newer game without which nobody can play is no offer.
        var update = PopupManager.ShowPopup(PopupType.Update, ["https://play.example.org", "2.0", "1.0", "", false]);
        TableSamples.Deal();
        Assert.Same(update, PopupManager.currentPopup);
    }

    [AvaloniaFact]
    public void Who_comes_back_sees_the_last_play_of_his_own_come_from_his_hand()
    {
        using var world = new World();
        TableSamples.Sit(world);
        var table = TableSamples.Table;
        // There was no deal before this, as for somebody who returns to a running hand. Seat 0 has
        // 12 cards because the 3S is its own last play.
        TableSamples.Update(1, ThirteenType.Single, [12, 13, 13, 13], [2, 2, 2, 2], (["3S"], 0));
        var card = table.Cards.Sprites.Select(static s => s.Tag).OfType<ThirteenCardItemController>().First(static v => v is { IsShown: true, item.Name: "3S" });
        // No time has passed since the update, so this is where the card's way begins. Y grows
        // downwards, which puts it in the low part of the table.
        Assert.InRange(card.Place.Y, 500, 720);
    }

    [AvaloniaFact]
    public void What_is_told_at_the_table_covers_neither_the_buttons_of_a_turn_nor_a_name()
    {
        using var world = new World();
        TableSamples.Play(world);
        var (table, data) = (TableSamples.Table, GameManager.instance.dataCenter);
        (data.EventItem.IsInit, data.EventItemNameKey, data.applicationUser.UserRole) = (true, "event_item_name", UserRole.Administrator);
        table.itemFoundInroomController.Show(1, 4);
        world.Pass(1);
        Assert.All([table.sortBtn, table.fightBtn, table.endTurnBtn], button =>
        {
            // Checked before the overlap, since a hidden button would pass that without meaning
            // anything.
            Assert.True(button.IsVisible);
            Assert.False(PlaceOf(button).Intersects(PlaceOf(table.itemFoundInroomController)));
        });

        TableSamples.End(0, 2, 1, 3);
        world.Pass(1.5);
        Assert.All(table.Seats.Children.OfType<ThirteenCardPlayerController>(), seat =>
        {
            Assert.True(seat.skeletonGraphic.IsVisible);
            // The figure's lower edge must lie no deeper than the upper edge of the name.
            Assert.InRange(PlaceOf(seat.skeletonGraphic).Bottom, 0, PlaceOf(seat.displayNameTxt).Top);
        });

        // Translates into window coordinates, so that parts with different parents can be
        // compared.
        Rect PlaceOf(Visual part) => new(part.TranslatePoint(default, world.Window)!.Value, part.Bounds.Size);
    }

    [AvaloniaFact]
    public void An_achievement_is_told_at_the_table_when_it_is_reached_there()
    {
        using var world = new World();
        var counts = GameManager.instance.dataCenter.applicationUser.UserAchievement;
        counts.BattleCount = 10;
        // Called before there is a table, so what the ten battles have reached is already dealt
        // with when the same call comes again after Sit.
        LoginPopup.CheckAchievementNotify();
        TableSamples.Sit(world);
        var notice = TableSamples.Table.notifyAchievementInroomController;
        LoginPopup.CheckAchievementNotify();
        Assert.False(notice.IsVisible);

        // The only count changed since the last call, so the notice can come from nothing else.
        counts.FirstWin = 1;
        LoginPopup.CheckAchievementNotify();
        world.Step();
        Assert.EndsWith(LocalizationManager.GetText("achievement_04_name"), notice.notifyTxt.Text);
    }

    /// <summary>Which of these cards turn the play button golden when they are raised alone.</summary>
    private static string[] Golden(PlayedTable table, params string[] names) =>
    [
        .. names.Where(name =>
        {
            // Pressing a raised card lowers it and so changes CardSelects, hence the loop over a
            // copy. The card of the last name stays raised after the method returns.
            foreach (var card in table.Screen.Hand.CardSelects.ToArray())
            {
                table.Screen.PressCard(card);
            }

            table.Screen.PressCard(table.Screen.Hand.MyCards.Single(c => c.Name == name));
            return table.IsGolden;
        }),
    ];
}
