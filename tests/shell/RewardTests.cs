/*
 * Checks GiftMailItemController and AnimationText against tables of input and expected look. One
 * cell is given gift after gift, as happens when cells are reused, so whatever an earlier gift
 * left behind must not show on the next. The text checks need no control: they join the pieces
 * that AnimationText.Pieces returns into one readable string.
 */
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Avalonia.Media.Imaging;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

/// <summary>The cell that shows a reward, and what is written about gifts.</summary>
public sealed class RewardTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [AvaloniaFact]
    public void A_cell_shows_what_there_is_of_a_gift()
    {
        // Portraits are numbered from 0, so the count itself is the first value out of range; the
        // table expects it to be hidden, as it does -1.
        int portraits = IngameManager.instance.avatarConfigGame.selectAvatarItems.Count;
        (GiftType Type, int Value, string Shown)[] cases =
        [
            (GiftType.Coin, 1_500_000, "1.5M"), (GiftType.Key, 3, "3"), (GiftType.Coin, -5, "-5"), (GiftType.EventItem, 12, "12"),
            (GiftType.Coin, 0, "hidden"), (GiftType.Gem, -1, "hidden"), ((GiftType)12, 5, "hidden"),
            (GiftType.AvatarItem, 0, "worn"), (GiftType.AvatarItem, portraits, "hidden"), (GiftType.AvatarItem, -1, "hidden"), (GiftType.AvatarFrame, 999, "worn"),
            (GiftType.EmojiItem, 1, "thing"), (GiftType.EmojiItem, 99, "hidden"), (GiftType.Badge, 2, "thing"), (GiftType.Badge, -1, "hidden"),
        ];
        var cell = new GiftMailItemController();
        world.Game.Stage.Views.Children.Add(cell);
        foreach (var (type, value, shown) in cases)
        {
            // The same cell takes each gift in turn, so a row also fails if something of the row
            // before is left over.
            cell.Item = new Gift(type, value);
            // Visibility of the whole cell comes first, because the parts inside may keep their
            // own flags while it is hidden.
            string look = !cell.IsVisible ? "hidden" : cell.currencyTransf.IsVisible ? cell.currencyTxt.Text! : cell.uIAvatar.IsVisible ? "worn" : "thing";
            // Type and value stand on both sides so that a failure names the row.
            Assert.Equal((type, value, shown), (type, value, look));
        }

        cell.Item = null;
        Assert.False(cell.IsVisible);

        var row = new StackPanel();
        // Going from 5 to 2 hides three cells and keeps them in the row; going to 3 shows one of
        // them again. The row holds five throughout.
        foreach (int count in (int[])[5, 2, 3])
        {
            GiftMailItemController.ShowAll(row, [.. Enumerable.Repeat(new Gift(GiftType.Coin, 7), count)]);
            Assert.Equal((5, count), (row.Children.Count, row.Children.Count(static c => c.IsVisible)));
        }
    }

    [AvaloniaFact]
    public void A_portrait_that_comes_late_is_not_shown_on_the_next_gift()
    {
        var late = new TaskCompletionSource<Bitmap?>();
        // Put in place before the cell asks, so that loading this portrait waits until the test
        // lets it finish. Value 4 belongs to picture 05, as the values start at 0.
        GameAssetManager.instance.loadedAvatarAssetDic["Avatar_portrait/05.webp"] = late.Task;
        var cell = new GiftMailItemController();
        world.Game.Stage.Views.Children.Add(cell);
        cell.Item = new Gift(GiftType.AvatarItem, 4);
        cell.Item = new Gift(GiftType.AvatarFrame, 3);
        // Without a layout pass the ring may not be in the visual tree yet, and the search below
        // would find nothing.
        world.Window.UpdateLayout();
        var ring = cell.uIAvatar.GetVisualDescendants().OfType<AvatarRing>().First();
        // The frame must have arrived first, so that the late portrait meets a cell that already
        // shows the second gift.
        world.WaitUntil(() => ring.Frame != null);
        late.SetResult(Runtime.Content.Picture("portrait/05.webp"));
        world.Step(5);
        Assert.Null(ring.Picture);
    }

    [AvaloniaFact]
    public void Emoji_move_where_their_tokens_stand()
    {
        // Doubled braces stand for single ones, so this is "{gifting:", 36 letters and "}".
        string gift = $"{{gifting:{new string('a', 36)}}}";
        (string Text, string Shown)[] cases =
        [
            ("hi {emoji:0,0}{emoji:0,0} you", "hi [face/laugh][face/laugh] you"), ("{emoji:1,3}", "[hand/wave]"), ("", ""),
            ("{emoji:9,0} {emoji:0,99999999999} {emoji:x,1} {emoji:0,1", "{emoji:9,0} {emoji:0,99999999999} {emoji:x,1} {emoji:0,1"),
            ($"take {gift}!", "take  !"), ("<b>{gifting:short}</b>", "<b>{gifting:short}</b>"),
        ];
        foreach (var (text, shown) in cases)
        {
            // Turns a picture into its address without folder and ending, so
            // "emoji/face/laugh.webp" reads "[face/laugh]". Tokens that can't be resolved come
            // back as plain text: a set that isn't there, a number too large for an int, a letter,
            // a missing brace. A gift becomes one space, hence the two in "take  !".
            string Read(TextPiece piece) => piece.Address == null ? piece.Text : $"[{piece.Address["emoji/".Length..^".webp".Length]}]";
            Assert.Equal(shown, string.Concat(AnimationText.Pieces(text, replaceGift: true).Select(Read)));
        }

        // The replacement takes one letter out, and an id of 35 is no longer a gift.
        Assert.Equal((true, false), (AnimationText.TextHasGifting(gift), AnimationText.TextHasGifting(gift.Replace("aa}", "a}", StringComparison.Ordinal))));
    }
}
