/*
 * Tests skeletons from text to screen. Arm is a small skeleton whose poses can be worked out by
 * hand, and the damaged texts must give null instead of an exception. SkeletonView is then played
 * on a World's stage, where its events are gathered in one list to check their order. The last
 * test goes through the skeletons that ship and looks for their pictures.
 */
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.Media;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public class LiveSkeletonTests
{
    /// <summary>
    /// The hand stands before its parent on purpose of the test: poses come out parent first, the
    /// arm at 0 and the hand at 1.
    /// </summary>
    private const string Arm = """
        {
          "size": [100, 100],
          "parts": [
            { "name": "hand", "parent": "arm", "picture": "object/coin.webp", "x": 10, "alpha": 0.5 },
            { "name": "arm", "x": 5, "rotation": 90 }
          ],
          "skins": { "rich": { "hand": "object/gem.webp" } },
          "animations": {
            "wave": {
              "length": 3,
              "events": [{ "at": 0, "name": "start" }, { "at": 1, "name": "top" }],
              "keys": {
                "arm": [{ "at": 1, "rotation": 40, "scale": 2, "ease": "Linear" }, { "at": 1.5, "rotation": 0, "scale": 1, "ease": "Linear" }],
                "hand": [{ "at": 0.5, "alpha": 1, "colour": "#FF0000", "ease": "Linear" }, { "at": 2, "picture": "object/key.webp" }]
              }
            }
          }
        }
        """;

    [Fact]
    public void A_pose_is_mixed_from_its_keys()
    {
        var skeleton = Skeleton.Read(Arm, "arm")!;
        var wave = skeleton.Animation("Wave")!;
        var poses = new PartPose[2];
        // A quarter of the way to the key at 1, the arm has turned 10 of 40 on top of its own 90
        // and grown to 1.25. The hand is halfway to its key at 0.5: alpha from 0.5 to 0.75, colour
        // from white towards red.
        skeleton.Pose(poses, "rich", wave, 0.25);
        Assert.Equal((100, 1.25, 0.75, Color.FromRgb(255, 127, 127), "object/gem.webp"), (poses[0].Rotation, poses[0].ScaleY, poses[1].Alpha, poses[1].Colour, poses[1].Picture));
        // Past their last keys parts keep what these set, so the hand holds the key's picture.
        skeleton.Pose(poses, null, wave, 2.5);
        Assert.Equal((90, 1, 1, "object/key.webp"), (poses[0].Rotation, poses[0].ScaleX, poses[1].Alpha, poses[1].Picture));
        // An unknown skin counts as none, and without an animation the time has no effect.
        skeleton.Pose(poses, "no such skin", null, 2.5);
        Assert.Equal((90, 0.5, "object/coin.webp"), (poses[0].Rotation, poses[1].Alpha, poses[1].Picture));

        // Nobody looks while nothing moves.
        Assert.Equal((0, 0.5, 0.5), (wave.RestAfter(1.2), wave.RestAfter(1.5), wave.RestAfter(2.5)));
    }

    /// <summary>
    /// In turn: broken JSON, a part that is its own parent, keys for an unknown part, no length, an
    /// unreadable colour, and no object at all.
    /// </summary>
    [Theory]
    [InlineData("{")]
    [InlineData("""{ "parts": [{ "name": "a", "parent": "a" }] }""")]
    [InlineData("""{ "animations": { "x": { "length": 1, "keys": { "nobody": [] } } } }""")]
    [InlineData("""{ "animations": { "x": { "length": 0 } } }""")]
    [InlineData("""{ "parts": [{ "name": "a", "colour": "reddish" }] }""")]
    [InlineData("null")]
    public void A_damaged_file_is_no_skeleton(string text) => Assert.Null(Skeleton.Read(text, "damaged"));

    [AvaloniaFact]
    public void A_view_plays_tells_and_tolerates_what_is_missing()
    {
        using var world = new World();
        var told = new List<string>();
        var chest = new SkeletonView { Skeleton = "chest", Width = 200, Height = 200 };
        chest.Happened += told.Add;
        chest.Ended += told.Add;
        world.Game.Stage.Views.Children.Add(chest);
        Assert.True(chest.Play("shake-open"));
        world.Pass(chest.LengthOf("shake-open") - 0.1);
        Assert.Empty(told);
        world.Pass(0.2);
        Assert.Equal("open shake-open", string.Join(' ', told));
        chest.TimeScale = 2;
        chest.Play("open", loop: true);
        // At double speed this makes 2.4 rounds, so the burst comes three times; a loop tells of
        // no end.
        world.Pass(chest.LengthOf("open") * 1.2);
        Assert.Equal("open shake-open burst burst burst", string.Join(' ', told));
        Assert.Equal((false, false, 0), (chest.Play("dance"), chest.SetSkin("striped"), chest.LengthOf("dance")));
        chest.Skeleton = "no-such-thing";
        Assert.False(chest.Play("idle"));
        // Drawing a view whose skeleton is missing must not throw.
        using var frame = world.Window.CaptureRenderedFrame();
    }

    [Fact]
    public void Every_skeleton_that_ships_has_its_pictures()
    {
        // Cuts off "skel/" and ".json", five characters each, so "skel/logo.json" becomes "logo".
        string[] names = [.. Content.Addresses.Where(static a => a.StartsWith("skel/", StringComparison.Ordinal) && a.EndsWith(".json", StringComparison.Ordinal)).Select(static a => a[5..^5])];
        // Assert.All passes on an empty list, so one known name proves that something was found.
        Assert.Contains("logo", names);
        // A skeleton that can't be read puts its own name among the pictures, which fails the
        // check and names the culprit.
        Assert.All(names.SelectMany(static n => Skeleton.Find(n)?.Pictures ?? [n]), static p => Assert.True(Content.Exists(p), p));
    }
}
