using System.Text.Json;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>An <see cref="AdminList{T}"/> that asks the web side of the server. Each entry of an answer's "data" is a row.</summary>
public abstract class AdminWebList<T>(string caption) : AdminList<T>(caption)
{
    /// <summary>What the web side says when the account is out of reach.</summary>
    private const int Forbidden = 403;

    /// <summary>Stands for the question that went out last, and whom it was about.</summary>
    private (object Id, string? UserId)? asked;

    /// <summary>Asks for the rows after so many.</summary>
    protected Action<int, Action<JsonElement>, Action<string>>? Web { get; init; }
    protected Func<JsonElement, T>? ReadWeb { get; init; }

    /// <summary>How many rows come at once.</summary>
    protected int WebLimit { get; init; }

    protected override void PressRefresh()
    {
        if (MayAsk(isSame: asked is { } last && last.UserId == userUnit?.UserId))
        {
            ShowAsking();
            Ask(0);
        }
    }

    protected override void AskMore(int skip) => Ask(skip);

    private void Ask(int skip)
    {
        object id = new();
        asked = (id, userUnit?.UserId);
        PopupManager.ShowLoading(true);
        Web!(skip, answer => End(() => Take(answer, skip)), error => End(() =>
        {
            Log.Warn($"{GetType().Name}: {error}");
            if (skip == 0)
            {
                ShowFailure();
            }
            else
            {
                Append(null, 0);
            }
        }));

        // The screen may have been opened for another player since: his rows are not these.
        void End(Action then)
        {
            PopupManager.ShowLoading(false);
            if (asked?.Id == id)
            {
                then();
            }
        }
    }

    private void Take(JsonElement answer, int skip)
    {
        int result = answer.ValueKind == JsonValueKind.Object && answer.TryGetProperty("statusCode", out var code) && code.TryGetInt32(out int told) ? told : -1;
        if (result == Forbidden)
        {
            ShowRefusal();
            return;
        }

        T[]? read = result != 0 ? null : answer.TryGetProperty("data", out var data) && data.ValueKind == JsonValueKind.Array ? [.. data.EnumerateArray().Select(ReadWeb!)] : [];
        if (skip == 0)
        {
            TakeRows(read, WebLimit);
        }
        else
        {
            Append(read, WebLimit);
        }
    }
}
