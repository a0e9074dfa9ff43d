/*
 * Checks what players send each other for fun at the table: thrown things, emoji and the toast for
 * hunted pigs. The throwing test plays at a PlayedTable and listens to the side messages of the
 * room, while the others seat sample players and invoke the API's callbacks themselves. Time is
 * moved by hand, as the waits between throws and the life of each display are what is being
 * checked.
 */
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

/// <summary>What players show and throw at the table.</summary>
public class TeasingTests
{
    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;

    [AvaloniaFact]
    public void A_thrown_egg_flies_once_in_ten_seconds_and_some_day_comes_back()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        var world = table.World;
        var thrown = new List<(string From, string Target)>();
        // Notes each throw that reaches the room as sender and target, whoever made it, so later
        // checks can filter by either.
        Api.OnSendRPCForRoom += (from, message) =>
        {
            if (message.GetByte(SideMessageKey.Type) == (byte)RPCType.ThrowTomato)
            {
                thrown.Add((from.UserUnit.UserId, message.GetString(SideMessageKey.Target, "")!));
            }
        };
        string me = Api.LocalPlayer!.UserUnit.UserId;
        string other = "";
        // The condition also stores the other player's id, because the seat opposite may still be
        // empty when the table opens.
        table.StepUntil(() => (other = Api.Room!.ClientsRoom.Keys.FirstOrDefault(id => id != me) ?? "").Length > 0);

        Throw();
        Assert.IsType<ThirteenCardRoomPopup>(PopupManager.currentPopup);
        Throw();
        // The second throw comes within ten seconds of the first and is refused with another
        // popup, which must be hidden before going on.
        Assert.IsNotType<ThirteenCardRoomPopup>(PopupManager.currentPopup);
        PopupManager.HideCurrentPopup();
        world.Pass(1);
        Assert.Equal([(me, other)], thrown.Where(t => t.From == me));

        // Whether the other throws back is left to chance, so up to 12 throws are made, each after
        // the ten-second wait, and the loop stops at the first answer.
        for (int i = 0; i < 12 && !thrown.Contains((other, me)); i++)
        {
            world.Pass(10);
            Throw();
        }

        Assert.Contains((other, me), thrown);

        // A player who has switched the talk off speaks to the own screen only.
        IngameManager.instance.IsMuteChatInroom = true;
        // Lets the wait run out, so that the silence below is due to the muted talk and not to the
        // limit.
        world.Pass(10);
        int before = thrown.Count(t => t.From == me);
        Throw();
        world.Pass(1);
        Assert.Equal(before, thrown.Count(t => t.From == me));

        void Throw()
        {
            var card = PopupManager.ShowPopup(PopupType.OtherP2PPlayerInfomation, [other])!;
            world.Step(3);
            world.Click(card.GetVisualDescendants().OfType<SelectTomatoItemController>().ElementAt(17).GetVisualDescendants().OfType<Button>().First());
            world.Step(3);
        }
    }

    [AvaloniaFact]
    public void Emoji_are_chosen_from_owned_sets_and_nonsense_from_others_shows_nothing()
    {
        using var world = new World();
        TableSamples.Sit(world);
        var table = TableSamples.Table;
        var sets = IngameManager.instance.configGame.setEmojiItems;
        foreach (var set in sets)
        {
            set.Owned = set.Id is 0 or 3;
        }

        var picker = table.selectEmojiController.picker;
        Open();
        picker.ChangeEmojiType(3);
        table.selectEmojiController.Hide();
        Open();
        Assert.Equal(3, picker.currentEmojiTypeId);
        // Set 1 is not owned, so choosing it closes the picker.
        picker.ChangeEmojiType(1);
        Assert.False(table.selectEmojiController.IsVisible);
        sets[3].Owned = false;
        Open();
        // The picker remembered set 3 while it was owned; once it is not, opening falls back to
        // set 0.
        Assert.Equal(0, picker.currentEmojiTypeId);

        var emoji = table.SeatOf(1)!.emojiShowController;
        Dictionary<byte, object?> good = new() { [SideMessageKey.Type] = (byte)RPCType.UseEmoji, [SideMessageKey.Set] = (byte)0, [SideMessageKey.Id] = (short)1 };
        // Each pair spoils one field of the good message: null takes the key away, the rest have a
        // wrong type, such as int 0 for a byte, or a negative number.
        foreach (var (key, value) in new (byte, object?)[] { (SideMessageKey.Type, null), (SideMessageKey.Type, "0"), (SideMessageKey.Set, 0), (SideMessageKey.Set, null), (SideMessageKey.Id, "1"), (SideMessageKey.Id, (short)-1) })
        {
            var bad = new Dictionary<byte, object?>(good) { [key] = value };
            if (value == null)
            {
                bad.Remove(key);
            }

            Api.OnSendRPCForRoom!.Invoke(Api.Room!.ClientsRoom["1"], new(bad));
            Assert.False(emoji.IsVisible, $"{key}: {value}");
        }

        // The unspoiled message does show, so the failures above came from the one changed field.
        Api.OnSendRPCForRoom!.Invoke(Api.Room!.ClientsRoom["1"], new(good));
        Assert.True(emoji.IsVisible);
        world.Pass(2.6);
        Assert.False(emoji.IsVisible);

        void Open()
        {
            table.selectEmojiController.Show();
            world.Step();
        }
    }

    [AvaloniaFact]
    public void Hunted_pigs_are_told_one_after_the_other_until_the_table_is_left()
    {
        using var world = new World();
        TableSamples.Sit(world);
        var toast = TableSamples.Table.krostelUIIngame;
        Api.OnUpdateKrostelEvent!.Invoke(2, 10, 4);
        Api.OnUpdateKrostelEvent!.Invoke(1, 11, 1000);
        world.Pass(1);
        // The toast starts from the amount before the gain, 10 - 2 = 8, and counts up to 10. The
        // second event waits its turn and starts at 11 - 1 = 10; its rank of 1000 is shown as
        // "--".
        Assert.Equal(("8", "+2", "4"), (toast.textAmount.Text, toast.textGain.Text, toast.textRank.Text));
        world.Pass(2);
        Assert.Equal("10", toast.textAmount.Text);
        world.Pass(3.5);
        Assert.Equal(("10", "+1", "--"), (toast.textAmount.Text, toast.textGain.Text, toast.textRank.Text));
        // Leaves while the second toast is still up, so it must not show at the next table.
        PopupManager.HideAllPopup();
        TableSamples.Sit(world);
        Assert.False(toast.IsVisible);
    }
}
