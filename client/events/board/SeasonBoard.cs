using System.Text.Json;
using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The best of a season in a list, with the player's own place below it.</summary>
public abstract class SeasonBoard : View
{
    protected const int Places = 100;
    private const double Pause = 5;
    private readonly RowList list = new() { RowHeight = 52, Gap = 6 };
    private readonly SocialTopItemController mine = new() { IsOwn = true, Height = 52, Margin = new(0, 10, 12, 0) };
    private readonly TextBlock titleTxt = new() { Classes = { "strong", "soft" }, Margin = new(4, 0, 0, 8) };
    private readonly EmptyState empty;
    private readonly string nobody;
    private SocialTopItem[] rows = [];
    private double nextTimeGetEvent;
    private (string Player, long Time) login;

    /// <param name="nobody">The key of the text that shows while the board is empty.</param>
    protected SeasonBoard(string picture, string nobody)
    {
        this.nobody = nobody;
        list.Empty = empty = new() { Picture = Runtime.Content.Picture(picture) };
        list.Setup(static () => new SocialTopItemController(), (row, i) =>
        {
            row.Write = Write;
            row.Item = rows[i];
            row.IsOwn = rows[i].UserId == Me.UserId;
            row.Delete = Delete;
        });
        DockPanel.SetDock(titleTxt, Dock.Top);
        DockPanel.SetDock(mine, Dock.Bottom);
        Content = new DockPanel { Children = { titleTxt, mine, list } };
    }

    /// <summary>The player's score until the board has come.</summary>
    protected virtual int OwnScore => 0;

    /// <summary>How a score is written, if not as a number.</summary>
    protected virtual Func<int, string>? Write => null;

    /// <summary>Takes a row off the board, for who may.</summary>
    protected virtual Action<SocialTopItem>? Delete => null;

    /// <summary>The key of a heading that tells whose season is shown, for boards that need one.</summary>
    protected virtual string? Title => null;

    protected abstract EventWindow Window { get; }

    protected abstract void Ask();

    /// <summary>Somebody has logged in: all is asked anew.</summary>
    protected virtual void Forget() => (rows, mine.Item, nextTimeGetEvent) = ([], null, 0);

    protected override void OnEnabled()
    {
        var (now, window) = ((Me.UserId, Data.UTCLoginTimeMiliseconds), Window);
        if (login != now)
        {
            login = now;
            Forget();
        }

        Listen(Follow, h => window.Changed += h, h => window.Changed -= h);
        Show();
        if (Loop.Time >= nextTimeGetEvent)
        {
            nextTimeGetEvent = Loop.Time + Pause;
            Ask();
        }
    }

    protected override void OnTexts()
    {
        empty.Text = LocalizationManager.GetText(nobody);
        ShowTitle();
    }

    /// <param name="own">The player's place, from 0, and score.</param>
    protected void TakeBoard(IEnumerable<(string Player, int Score)> best, (int Place, int Score) own)
    {
        rows = [.. best.Select(static (row, place) => LeaderBoardManager.Row(row.Player, place, row.Score))];
        mine.Item = Array.Find(rows, static r => r.UserId == Me.UserId) ?? LeaderBoardManager.Row(Me.UserId, own.Place, own.Score);
        Show();
    }

    /// <summary>Takes in a board of the web API. An answer with an error, or none, changes nothing.</summary>
    /// <param name="first">The number that the best has there.</param>
    protected void TakeBoard(AWSManager.Packet? packet, string score, int first)
    {
        if (packet is not { Error: null, Content: { } content } || !content.TryGetProperty("Result", out var result) || !content.TryGetProperty("RankUser", out var user))
        {
            return;
        }

        using var own = JsonDocument.Parse(user.GetString()!);
        using var best = JsonDocument.Parse(result.GetString()!);
        TakeBoard(
            [.. best.RootElement.EnumerateArray().Select(r => (Named(r), r.GetProperty(score).GetInt32()))],
            (own.RootElement.TryGetProperty("Rank", out var place) ? place.GetInt32() - first : LeaderBoardManager.NoRank, own.RootElement.TryGetProperty(score, out var reached) ? reached.GetInt32() : 0));
    }

    private static string Named(JsonElement row)
    {
        var unit = Api.GetUserUnitFromUserId(row.GetProperty("UserId").GetString()!);
        unit.DisplayName = row.GetProperty("DisplayName").GetString()!;
        return unit.UserId;
    }

    private void Follow()
    {
        ShowTitle();
        Ask();
    }

    private void ShowTitle()
    {
        titleTxt.IsVisible = Title != null;
        titleTxt.Text = Title is { } key ? LocalizationManager.GetText(key) : "";
    }

    private void Show()
    {
        mine.Write = Write;
        ShowTitle();
        mine.Item ??= LeaderBoardManager.Row(Me.UserId, LeaderBoardManager.NoRank, OwnScore);
        list.Refresh(rows.Length, 0);
    }
}
