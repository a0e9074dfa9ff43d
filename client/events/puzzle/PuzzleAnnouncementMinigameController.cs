/*
 * Draws a puzzle and turns pointer moves into drops, while PuzzleBoard keeps the rules and the
 * field of each piece. Show must come first: it makes the board, the fields and a view for each
 * piece, laid out shuffled in the tray. PickUp, Drag and Release then carry the held piece with
 * its group, and Lay passes the drop to the board and slides the views to the fields that result.
 * `held` is set only between pick-up and release, and `grip` has meaning only then.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Media;
using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The puzzle on the screen: the board at the left, the pieces that are still to be laid at the right. All of it has one measure.</summary>
public sealed class PuzzleAnnouncementMinigameController : View
{
    private const double Field = 92;
    private const double TrayField = 76;
    private const double TrayGap = 6;
    private const int TrayColumns = 5;
    private const double TrayLeft = (PuzzleMiniGame.Columns * Field) + 26;
    private const double Lifted = 1.06;
    private const double SnapTime = 0.12;

    /// <summary>
    /// The tray has room for 7 rows of 5 pieces. The transparent background makes the empty parts
    /// of the canvas take pointer events too.
    /// </summary>
    private readonly Canvas canvas = new() { Width = TrayLeft + (TrayColumns * (TrayField + TrayGap)), Height = 7 * (TrayField + TrayGap), Background = Brushes.Transparent };
    private readonly List<Border> highlights = [];
    private readonly Dictionary<PuzzlePiece, Border> views = [];
    /// <summary>
    /// The tray place of each piece, given once in Show, so that a piece that is let go outside the
    /// board returns to its own gap.
    /// </summary>
    private readonly Dictionary<PuzzlePiece, int> places = [];
    private PuzzleBoard? board;
    private PuzzlePiece? held;
    /// <summary>
    /// Where the pointer holds the piece, from its top left corner, measured at board size even for
    /// a piece from the tray.
    /// </summary>
    private Point grip;
    /// <summary>
    /// Rises with each pick-up, so what was moved last lies above what was moved before.
    /// </summary>
    private int layer;

    public PuzzleAnnouncementMinigameController()
    {
        Content = canvas;
        canvas.PointerPressed += (_, e) => PickUp(e);
        canvas.PointerMoved += (_, e) => Drag(e.GetPosition(canvas));
        canvas.PointerReleased += (_, e) => Release(e.GetPosition(canvas));
        // If this comes after a normal release, `held` is already null and nothing happens.
        canvas.PointerCaptureLost += (_, _) => Release(null);
    }

    /// <summary>The last piece has found its place.</summary>
    public event Action<PuzzleBoard, PuzzlePiece>? Won;

    internal PuzzleBoard? Board => board;

    /// <summary>Shuffles the pieces of a puzzle into the tray; none clears the board.</summary>
    public void Show(PuzzleMiniGame? puzzle, Random? random = null)
    {
        canvas.Children.Clear();
        views.Clear();
        places.Clear();
        highlights.Clear();
        (board, held, layer) = (puzzle == null ? null : new(puzzle.PuzzleItems), null, 1);
        if (puzzle == null)
        {
            return;
        }

        // Row by row from the top left. Light turns an index back into column and row in the same
        // way, so this order must stay.
        for (int i = 0; i < PuzzleMiniGame.Columns * PuzzleMiniGame.Rows; i++)
        {
            var field = new Border { Width = Field, Height = Field, Background = new SolidColorBrush(Color.Parse("#2E000000")), BorderBrush = new SolidColorBrush(Color.Parse("#38FFFFFF")), BorderThickness = new(1) };
            Place(field, new(i % PuzzleMiniGame.Columns * Field, i / PuzzleMiniGame.Columns * Field));
            canvas.Children.Add(field);
            highlights.Add(field);
        }

        var picture = Runtime.Content.Picture(puzzle.MainSpr);
        // Only the indices are shuffled; the board's own array keeps its order.
        int[] order = [.. Enumerable.Range(0, board!.Pieces.Length)];
        (random ?? Random.Shared).Shuffle(order);
        foreach (var (place, piece) in order.Select(i => board.Pieces[i]).Index())
        {
            // Place and view must both be known before PutBack, which looks them up.
            places[piece] = place;
            views[piece] = Cut(picture, piece.Item);
            canvas.Children.Add(views[piece]);
            PutBack(piece);
        }
    }

    /// <summary>The field that a point of the canvas lies in; between two, the first.</summary>
    internal static (int X, int Y) FieldAt(Point middle) => (
        Math.Clamp((int)Math.Ceiling(middle.X / Field) - 1, 0, PuzzleMiniGame.Columns - 1),
        Math.Clamp((int)Math.Ceiling(middle.Y / Field) - 1, 0, PuzzleMiniGame.Rows - 1));

    /// <summary>Where a piece is to be seen.</summary>
    internal Point Middle(PuzzlePiece piece) => At(views[piece]) + new Point(Side(piece) / 2, Side(piece) / 2);

    /// <summary>Lets go of a piece that is being dragged.</summary>
    protected override void OnDisabled() => Release(null);

    private static Border Cut(Bitmap picture, PuzzleItem item)
    {
        // The fields are square in the picture too: the width alone gives the side, for columns
        // and rows.
        int side = picture.PixelSize.Width / PuzzleMiniGame.Columns;
        // Scaling starts at the top left, so a piece keeps the corner that Place gave it at any
        // size, and At can be used for hits and for the grip.
        return new()
        {
            Width = Field,
            Height = Field,
            Child = new Image { Source = new CroppedBitmap(picture, new(item.X * side, item.Y * side, side, side)), Stretch = Stretch.Fill },
            BorderBrush = new SolidColorBrush(Color.Parse("#59FFFFFF")),
            BorderThickness = new(1),
            RenderTransformOrigin = RelativePoint.TopLeft,
            Cursor = new(StandardCursorType.Hand),
        };
    }

    private static void Place(Control view, Point at)
    {
        Canvas.SetLeft(view, at.X);
        Canvas.SetTop(view, at.Y);
    }

    private static Point At(Control view) => new(Canvas.GetLeft(view), Canvas.GetTop(view));

    private void PutBack(PuzzlePiece piece)
    {
        int place = places[piece];
        // Place 7 is column 2 of row 1: 2 * 82 = 164 to the right of the tray's edge and 82 down.
        Place(views[piece], new(TrayLeft + (place % TrayColumns * (TrayField + TrayGap)), place / TrayColumns * (TrayField + TrayGap)));
        views[piece].RenderTransform = new ScaleTransform(TrayField / Field, TrayField / Field);
        views[piece].ZIndex = 0;
    }

    private void PickUp(PointerPressedEventArgs e)
    {
        var at = e.GetPosition(canvas);
        // Pieces may overlap, so the one with the highest ZIndex wins. Each is tested at the size
        // at which it is seen, small in the tray and full on the board.
        var hit = views.Where(v => new Rect(At(v.Value), new Size(Side(v.Key), Side(v.Key))).Contains(at)).OrderBy(static v => v.Value.ZIndex).Select(static v => v.Key).LastOrDefault();
        // One piece at a time, and none once the puzzle is won.
        if (hit == null || held != null || board is not { IsWon: false })
        {
            return;
        }

        held = hit;
        e.Pointer.Capture(canvas);
        // The piece grows as it leaves the tray, and the grip grows with it: 38 from the corner of
        // a tray piece becomes 38 * 92 / 76 = 46, so a piece held in the middle stays held in the
        // middle.
        grip = (at - At(views[hit])) * (Field / Side(hit));
        layer++;
        foreach (var member in PuzzleBoard.GroupOf(hit))
        {
            (views[member].ZIndex, views[member].RenderTransform) = (layer, new ScaleTransform(Lifted, Lifted));
            views[member].BoxShadow = new(new BoxShadow { OffsetY = 8, Blur = 16, Color = Color.Parse("#80000000") });
        }

        MusicManager.PlaySFS(MusicType.ButtonClickSFX);
        // Puts the piece under the pointer and lights its target at once, before the pointer has
        // moved.
        Drag(at);
    }

    /// <summary>
    /// A piece from the tray counts as small until the board's Drop gives it a field, even while it
    /// is being dragged.
    /// </summary>
    private double Side(PuzzlePiece piece) => piece.IsOnBoard ? Field : TrayField;

    private void Drag(Point at)
    {
        if (held == null)
        {
            return;
        }

        var corner = at - grip;
        // The others keep their distance to the held piece: a member one column to its left is
        // drawn 92 to the left. A piece from the tray has no field yet, so it gets no offset.
        foreach (var member in PuzzleBoard.GroupOf(held))
        {
            Place(views[member], corner + (held.IsOnBoard ? new Point((member.CurrentX - held.CurrentX) * Field, (member.CurrentY - held.CurrentY) * Field) : default));
        }

        Light(TargetAt(at));
    }

    /// <summary>A piece from the tray must be let go over the board; one that lies there already always finds a field.</summary>
    private (int X, int Y)? TargetAt(Point at)
    {
        // The middle of the held piece decides, not the pointer, so it does not matter where the
        // piece was gripped.
        var middle = at - grip + new Point(Field / 2, Field / 2);
        bool isOver = middle.X is >= 0 and <= PuzzleMiniGame.Columns * Field && middle.Y is >= 0 and <= PuzzleMiniGame.Rows * Field;
        var (x, y) = FieldAt(middle);
        return held!.IsOnBoard || isOver ? PuzzleBoard.Target(held, x, y) : null;
    }

    private void Light((int X, int Y)? target)
    {
        // The target holds for the held piece, and the others are lit around it: with the held one
        // at (2, 1), a member at (3, 1) and the target (0, 0), the fields (0, 0) and (1, 0) light
        // up. Without a target the set is empty and all fields turn dark, which does not need
        // `held`.
        var lit = target is { } t ? PuzzleBoard.GroupOf(held!).Select(m => held!.IsOnBoard ? (t.X + m.CurrentX - held.CurrentX, t.Y + m.CurrentY - held.CurrentY) : t).ToHashSet() : [];
        for (int i = 0; i < highlights.Count; i++)
        {
            highlights[i].Background = new SolidColorBrush(Color.Parse(lit.Contains((i % PuzzleMiniGame.Columns, i / PuzzleMiniGame.Columns)) ? "#80FFD75A" : "#2E000000"));
        }
    }

    /// <param name="at">Unknown when something else has taken the pointer: then the piece goes back to where it was.</param>
    private void Release(Point? at)
    {
        if (held is not { } piece || board == null)
        {
            return;
        }

        // A lost pointer gives a piece on the board its own field again, a drop that moves nothing
        // and counts no step; one from the tray gets no target.
        var target = at is { } point ? TargetAt(point) : piece.IsOnBoard ? (piece.CurrentX, piece.CurrentY) : null;
        Light(null);
        // Cleared only now because TargetAt reads it, and before Lay so that a loss of capture
        // that follows does not drop the piece twice.
        held = null;
        views[piece].BoxShadow = default;
        if (target is not { } field)
        {
            PutBack(piece);
            return;
        }

        Lay(piece, field.X, field.Y);
    }

    /// <summary>The piece, with all that it is joined to, goes to a field.</summary>
    internal void Lay(PuzzlePiece piece, int x, int y)
    {
        // Drop changes the fields and links, so the group is read after it and includes the pieces
        // that have just joined.
        var joined = board!.Drop(piece, x, y);
        var group = PuzzleBoard.GroupOf(piece);
        foreach (var member in group)
        {
            Settle(member, isJoined: joined.Count > 0);
        }

        MusicManager.PlaySFS(joined.Count > 0 ? MusicType.RewardAppears : MusicType.ButtonClickSFX);
        if (board.IsWon)
        {
            // Raised after the whole group has been settled. The piece handed over is linked to
            // all the others, so the solution can be gathered from it.
            Won?.Invoke(board, piece);
        }
    }

    /// <summary>Slides into its field; what has joined lights up, and loses the line between.</summary>
    private void Settle(PuzzlePiece piece, bool isJoined)
    {
        // The start is read before the slide, which moves the view itself.
        var (view, from, to) = (views[piece], At(views[piece]), new Point(piece.CurrentX * Field, piece.CurrentY * Field));
        view.RenderTransform = new ScaleTransform(1, 1);
        view.BoxShadow = default;
        // A piece that is home goes to the bottom. After a pick-up `layer` is at least 2, so a
        // stray piece on the same field stays on top and can still be taken.
        view.ZIndex = piece.IsHome ? 1 : layer;
        this.Tween(SnapTime, part => Place(view, from + ((to - from) * part)));
        // Links are only ever added, so the line need not come back until Show makes new views.
        if (piece.Links.Count > 0)
        {
            view.BorderThickness = default;
        }

        if (isJoined)
        {
            view.Opacity = 0.55;
            // Takes twice as long as the slide and ends at 0.55 + 0.45 = 1, fully opaque.
            this.Tween(SnapTime * 2, part => view.Opacity = 0.55 + (0.45 * part));
        }
    }
}
