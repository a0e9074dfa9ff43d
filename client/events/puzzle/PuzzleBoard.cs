using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>A piece: its own field in the picture, where it lies now, and the pieces that it is joined to.</summary>
public sealed class PuzzlePiece(PuzzleItem item)
{
    public PuzzleItem Item => item;

    /// <summary>The field on which it lies; -1 while it is still in the tray.</summary>
    public int CurrentX { get; set; } = -1;
    public int CurrentY { get; set; } = -1;

    public bool IsOnBoard => CurrentX >= 0;

    /// <summary>It lies where it belongs.</summary>
    public bool IsHome => (CurrentX, CurrentY) == (item.X, item.Y);

    internal List<PuzzlePiece> Links { get; } = [];
}

/// <summary>
/// The rules of the puzzle, without anything to see: pieces that lie beside each other as they do in the picture join, and move as one from
/// then on. Fields are counted from the top left.
/// </summary>
public sealed class PuzzleBoard(IEnumerable<PuzzleItem> items)
{
    private readonly List<PuzzlePiece> onBoard = [];

    public PuzzlePiece[] Pieces { get; } = [.. items.Select(static i => new PuzzlePiece(i))];

    /// <summary>Drops that have moved a piece to another field.</summary>
    public int Steps { get; private set; }

    public bool IsWon { get; private set; }

    /// <summary>The piece and all that it is joined to, along their links; each once.</summary>
    public static List<PuzzlePiece> GroupOf(PuzzlePiece piece)
    {
        var found = new List<PuzzlePiece>();
        Walk(piece);
        return found;

        void Walk(PuzzlePiece next)
        {
            if (!found.Contains(next))
            {
                found.Add(next);
                next.Links.ForEach(Walk);
            }
        }
    }

    /// <summary>Where the piece would lie if it was dropped at a field: its whole group must find room, so it may be shifted, columns first.</summary>
    public static (int X, int Y) Target(PuzzlePiece piece, int x, int y)
    {
        if (!piece.IsOnBoard)
        {
            return (x, y);
        }

        var group = GroupOf(piece);
        return (
            Math.Clamp(x, piece.CurrentX - group.Min(static p => p.CurrentX), PuzzleMiniGame.Columns - 1 - group.Max(static p => p.CurrentX) + piece.CurrentX),
            Math.Clamp(y, piece.CurrentY - group.Min(static p => p.CurrentY), PuzzleMiniGame.Rows - 1 - group.Max(static p => p.CurrentY) + piece.CurrentY));
    }

    /// <summary>Drops a piece with its group. Gives the pieces that it has joined, none if it joined nothing.</summary>
    public List<PuzzlePiece> Drop(PuzzlePiece piece, int x, int y)
    {
        var (targetX, targetY) = Target(piece, x, y);
        var group = GroupOf(piece);
        var (moveX, moveY) = piece.IsOnBoard ? (targetX - piece.CurrentX, targetY - piece.CurrentY) : (targetX + 1, targetY + 1);
        foreach (var member in group)
        {
            (member.CurrentX, member.CurrentY) = (member.CurrentX + moveX, member.CurrentY + moveY);
        }

        Steps += (moveX, moveY) == (0, 0) ? 0 : 1;
        var joined = new List<PuzzlePiece>();
        foreach (var other in onBoard.Where(other => !group.Contains(other)).ToArray())
        {
            foreach (var member in group.ToArray())
            {
                if (IsNeighbour(other, member) && !other.Links.Contains(member))
                {
                    other.Links.Add(member);
                    member.Links.Add(other);
                    joined.Add(other);
                }
            }

            if (other.Links.Exists(group.Contains))
            {
                group.Add(other);
            }
        }

        if (!onBoard.Contains(piece))
        {
            onBoard.Add(piece);
        }

        IsWon = onBoard.Count == Pieces.Length && GroupOf(piece).Count == Pieces.Length;
        return joined;
    }

    /// <summary>The solution as the server wants it: number, column and row of each piece.</summary>
    public object?[] Report(PuzzlePiece last) =>
        [.. GroupOf(last).Select(static p => (object?)new object?[] { (byte)p.Item.Id, (byte)p.Item.X, (byte)p.Item.Y })];

    /// <summary>They lie beside each other, in the same way as in the picture.</summary>
    private static bool IsNeighbour(PuzzlePiece a, PuzzlePiece b)
    {
        var (x, y) = (a.Item.X - b.Item.X, a.Item.Y - b.Item.Y);
        return Math.Abs(x) + Math.Abs(y) == 1 && (a.CurrentX - b.CurrentX, a.CurrentY - b.CurrentY) == (x, y);
    }
}
