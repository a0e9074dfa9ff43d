/*
 * Tests the puzzles at three levels: the rules of PuzzleBoard by themselves, the popups of the
 * client against a server, and a whole picture put together with the mouse. The first test needs
 * no window; the others make a World, log in and drive the controls, and two of them cut
 * world.Link to see that a play outlasts it. Table holds the text of the configuration and is
 * shared, so a test that changes puzzles parses a copy for itself and publishes that.
 */
using System.Text.Json.Nodes;
using Avalonia;
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>The puzzles: their rules, and a game with the mouse.</summary>
public class PuzzleTests
{
    /// <summary>
    /// Kept as text because a parsed JsonNode can be changed by a test. If the file is missing, the
    /// class fails to load and each of its tests with it.
    /// </summary>
    private static readonly string Table = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content/config/PuzzleSystemConfigVersion.json"));
    private static readonly PuzzleMiniGame Free = PuzzleMiniGame.ReadAll(ConfigJson.Parse(Table))[0];

    [Fact]
    public void Pieces_join_where_they_belong_together_and_a_group_keeps_its_form_at_every_edge()
    {
        var board = new PuzzleBoard(Free.PuzzleItems);
        // Looks for a piece by the field where it belongs, Item.X and Item.Y, not by where it
        // lies.
        PuzzlePiece At(int x, int y) => board.Pieces.First(p => (p.Item.X, p.Item.Y) == (x, y));
        var (a, right, below, corner) = (At(2, 1), At(3, 1), At(2, 2), At(3, 2));
        Assert.Empty(board.Drop(a, 0, 0));
        Assert.Empty(board.Drop(corner, 1, 1));
        // This one lies right of a and above corner, and joins both. The list names the touching
        // neighbours, not the whole group: the next drop does not return right, although that
        // belongs to the group by then.
        Assert.Equal([a, corner], board.Drop(right, 1, 0));
        Assert.Equal([a, corner], board.Drop(below, 0, 1));
        Assert.Equal(4, board.Steps);

        // Back on the same field is no step. The group of four is never cut, wherever one of them is dropped.
        board.Drop(a, 0, 0);
        Assert.Equal(4, board.Steps);
        (PuzzlePiece Piece, (int X, int Y) To, (int X, int Y) Corner)[] drops =
            [(a, (6, 4), (5, 3)), (corner, (0, 0), (0, 0)), (right, (0, 4), (0, 3)), (below, (6, 0), (5, 0)), (corner, (4, 3), (3, 2))];
        // The fields run from 0, 0 to 6, 4, so a, the upper left of a 2 by 2 group, can stand at
        // 5, 3 at most. Dropping right on 0, 4 would put a at -1, 4, and the group is pushed in to
        // 0, 3.
        foreach (var (piece, (x, y), first) in drops)
        {
            board.Drop(piece, x, y);
            Assert.Equal(first, (a.CurrentX, a.CurrentY));
            Assert.Equal([(0, 0), (1, 0), (0, 1), (1, 1)], new[] { a, right, below, corner }.Select(p => (p.CurrentX - a.CurrentX, p.CurrentY - a.CurrentY)));
        }

        // Two pieces may lie on one field, and don't join for that.
        Assert.Empty(board.Drop(At(6, 4), 3, 2));
        // A field is 92 wide; a point on the line between two counts for the first, and one far
        // outside for the last field.
        Assert.Equal((0, 0), PuzzleAnnouncementMinigameController.FieldAt(new Point(92, 0)));
        Assert.Equal((6, 4), PuzzleAnnouncementMinigameController.FieldAt(new Point(9_000, 9_000)));
    }

    /// <summary>Who has left the tutorial comes to the main screen by another way.</summary>
    [AvaloniaFact]
    public void A_play_goes_on_after_a_lost_link_also_for_who_has_left_the_tutorial()
    {
        using var world = new World();
        world.Server.Game.Get<Graduation>().IsOff = true;
        Enter();
        world.StepUntil(static () => PopupManager.currentPopup is TutorialPopup, 30);
        PopupManager.instance!.PressBack();
        world.Step();
        world.Click(((MessageBoxPopup)PopupManager.currentPopup!).Options.Children[1]);
        world.Pass(1);
        var screen = (PuzzleMinigamePopup)PopupManager.ShowPopup(PopupType.PuzzleMiniGame, [0])!;
        world.Pass(1);
        screen.startGameBtn.Press();
        world.StepUntil(() => screen.board.Board != null, 5);
        world.Link!.Dispose();
        Enter();
        world.StepUntil(() => PopupManager.currentPopup == screen, 30);
        Assert.NotNull(screen.board.Board);

        void Enter()
        {
            // Does nothing while a link is there, so it fits the first login and the return after
            // the loss alike.
            if (!NetworkingPeer.connected)
            {
                world.Connect();
                PopupManager.ShowPopup(PopupType.SelectLogin);
            }
        }
    }

    [AvaloniaFact]
    public void There_is_a_board_for_each_puzzle_however_many_the_operator_has()
    {
        using var world = new World();
        world.LogIn();
        var board = (AnnouncementBoardPopup)PopupManager.ShowPopup(PopupType.AnnouncementBoard)!;
        board.tabs.SelectedIndex = 8;
        world.Pass(1);
        var page = board.GetVisualDescendants().OfType<PuzzleAnnouncementController>().Single();
        page.games.SelectedIndex = 2;
        var table = JsonNode.Parse(Table)!;
        var games = table["Content"]!.AsArray();
        var more = games[0]!.DeepClone();
        more["Id"] = 3;
        games.Add(more);
        Assert.Equal((4, 2), Publish());
        page.games.SelectedIndex = 3;
        Assert.True(page.boards.Children[3].IsVisible);
        // The last goes first, so the index of the other stays right. The chosen puzzle is gone
        // then, and the choice falls back to the first.
        games.RemoveAt(3);
        games.RemoveAt(2);
        Assert.Equal((2, 0), Publish());

        (int Boards, int Open) Publish()
        {
            ConfigManager.instance.Find(ConfigGameType.PuzzleSystemConfigVersion)!.SetDocument(table.ToJsonString());
            world.Pass(0.1);
            return (page.games.Items.Cast<Tab>().Count(static t => t.IsVisible), page.games.SelectedIndex);
        }
    }

    [AvaloniaFact]
    public void A_puzzle_that_the_operator_takes_away_closes_with_a_word()
    {
        using var world = new World();
        world.LogIn();
        world.Pass(1);
        var screen = (PuzzleMinigamePopup)PopupManager.ShowPopup(PopupType.PuzzleMiniGame, [2])!;
        screen.Begin();
        PopupManager.instance!.PressBack();
        var question = (MessageBoxPopup)PopupManager.currentPopup!;
        var table = JsonNode.Parse(Table)!;
        table["Version"] = 1000;
        table["Content"]!.AsArray().RemoveAt(2);
        world.Server.Publish(ConfigGameType.PuzzleSystemConfigVersion, table.ToJsonString());
        // The new table comes from the server, which can take the client a while, hence the long
        // limit.
        world.StepUntil(static () => IngameManager.instance.puzzleConfigGame.PuzzleMiniGames.Length == 2, 130);
        Assert.Same(question, PopupManager.currentPopup);

        // To stay is no longer possible.
        world.Click(question.Options.Children[1]);
        world.Pass(0.2);
        Assert.Equal((LocalizationManager.GetText("popup_puzzle_gone_txt"), false), (((MessageBoxPopup)PopupManager.currentPopup!).contentTxt.Text, screen.IsVisible));
    }

    [AvaloniaFact]
    public void A_puzzle_is_solved_with_the_mouse_though_the_link_is_lost_in_it_and_with_its_result()
    {
        using var world = new World { ServerSettings = new() { Seed = 3 } };
        world.LogIn();
        world.Pass(1);
        var account = world.Server.Game.Accounts.Find(GameManager.instance.dataCenter.applicationUser.UserId)!;
        var screen = (PuzzleMinigamePopup)PopupManager.ShowPopup(PopupType.PuzzleMiniGame, [0])!;
        world.Pass(1);
        screen.startGameBtn.Press();
        world.Pass(1);
        var (view, board) = (screen.board, screen.board.Board!);
        // These 15 seconds are the lower limit for HighestTimer at the end.
        world.Pass(15);
        foreach (var (i, piece) in board.Pieces.Index())
        {
            // At the eleventh piece the loss is waited out; at the last of 35 the drag follows at
            // once, so the picture is finished without a link and its result must be sent later.
            if (i == 10)
            {
                world.Link!.Dispose();
                world.StepUntil(() => PopupManager.currentPopup != screen);
                world.StepUntil(() => PopupManager.currentPopup == screen);
                world.Pass(1);
            }
            else if (i == 34)
            {
                world.Link!.Dispose();
            }

            var at = view.Middle(piece);
            // The middle of the piece's own field: for 2, 1 that is 230, 138.
            Drag(at, new Point((piece.Item.X + 0.5) * 92, (piece.Item.Y + 0.5) * 92));
        }

        Assert.True(board.IsWon);
        world.StepUntil(() => PopupManager.currentPopup == screen && screen.end.IsVisible);
        var mine = account.Read(PlayerRecords.Puzzle).Puzzles.Single();
        Assert.Equal((1, 3), (mine.PlayCount, mine.StarId));
        Assert.InRange(mine.HighestTimer, 15_000, 60_000);
        Assert.Equal(3, PuzzleConfigGame.MineOf(Free)!.StarId);

        void Drag(Point from, Point to)
        {
            // Positions are those of the canvas and must be turned into those of the window, which
            // the mouse calls take.
            var canvas = (Visual)view.Content!;
            world.Window.MouseDown(canvas.TranslatePoint(from, world.Window)!.Value, Avalonia.Input.MouseButton.Left);
            world.Window.MouseMove(canvas.TranslatePoint(to, world.Window)!.Value);
            world.Window.MouseUp(canvas.TranslatePoint(to, world.Window)!.Value, Avalonia.Input.MouseButton.Left);
            world.Step(2);
        }
    }
}
