/*
 * Shows one player's claims in one event, while an EventClaims record supplies the request and the
 * reading of its answer. Send hands that record the query's command and the player id; RowsOf
 * turns the JSON it names into text rows. An empty list means no claims, null means failure.
 */
using System.Text.Json;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a player has claimed in an event. Opened with the command and the player's id.</summary>
public sealed class EventClaimsPopup : AdminList<string>
{
    private readonly EventClaims claims;

    internal EventClaimsPopup(string caption, EventClaims claims)
        : base(caption)
    {
        this.claims = claims;
        (NeedsArguments, UserIdAt) = (true, 1);
        Query = () => new(Argument<AdminToolCommand>(0)) { [AdminKey.UserId] = Argument<string>(1) };
        Columns = [new(1, Text(static r => r, lines: 4))];
        Opens = static _ => { };
    }

    protected override void Send(AdminCall query, AnswerCallback onAnswer, ErrorCallback onError, int window) => claims.Send(query.Command, Argument<string>(1) ?? "", onAnswer, refused =>
    {
        PopupManager.TellError();
        onError(refused);
    });

    protected override IEnumerable<string>? RowsOf(CustomOperationResponse answer)
    {
        if (answer.Result != 0)
        {
            if (answer.Result == claims.Nothing)
            {
                return [];
            }

            PopupManager.TellError();
            return null;
        }

        try
        {
            // The rows are copied into a list here because the reader is lazy: read later, it
            // would touch a disposed document, and its exceptions would escape the catch below.
            using var told = JsonDocument.Parse(answer.ScriptData!.GetString(claims.Key) ?? "");
            return [.. claims.Read(told.RootElement)];
        }
        catch (Exception e) when (e is JsonException or InvalidDataException or InvalidOperationException or FormatException)
        {
            return null;
        }
    }
}
