using System.Text.Json.Serialization;
using Velmora.Protocol;

namespace Velmora.Server;

public enum HandActionKind : byte
{
    Play,
    Pass,

    /// <summary>A time ran out.</summary>
    Clock,

    /// <summary>A player's coins changed beside the table.</summary>
    Money,
}

/// <summary>One thing that was done in a hand.</summary>
public readonly record struct HandAction(HandActionKind Kind, long Ts, byte Seat, CardSet Cards = default, long Money = 0);

/// <summary>A hand that is over: the deal, what was done in order, and how it ended.</summary>
public sealed record HandRecord(HandSetup Setup, IReadOnlyList<HandAction> Actions, HandResult Result)
{
    public static HandRecord Of(Hand hand) => new(hand.Setup, hand.Actions, hand.Result ?? throw new InvalidOperationException("The hand still runs."));

    /// <summary>Plays the hand again, telling each step. Throws when it can't have happened so, or ended so.</summary>
    public Hand Replay(Action<Hand, IReadOnlyList<HandNews>>? onStep = null)
    {
        var hand = new Hand(Setup);
        foreach (var action in Actions)
        {
            var news = Do(hand, action);
            onStep?.Invoke(hand, news);
        }

        return hand.Result is { } result && result.IsWhite == Result.IsWhite && result.Seats.SequenceEqual(Result.Seats)
            ? hand
            : throw new InvalidDataException("The hand ends in another way than it is recorded.");
    }

    private static IReadOnlyList<HandNews> Do(Hand hand, HandAction action)
    {
        switch (action.Kind)
        {
            case HandActionKind.Play:
                return Accepted(hand.Play(action.Seat, action.Cards, action.Ts), action);
            case HandActionKind.Pass:
                return Accepted(hand.Pass(action.Seat, action.Ts), action);
            case HandActionKind.Money:
                hand.SetMoney(action.Seat, action.Money);
                return [];
            default:
                return hand.Advance(action.Ts);
        }
    }

    private static IReadOnlyList<HandNews> Accepted(HandAnswer answer, HandAction action) =>
        answer.Code == RoomErrorCode.Ok ? answer.News : throw new InvalidDataException($"{action} can't have happened: {answer.Code}.");
}

[JsonSourceGenerationOptions(IgnoreReadOnlyProperties = true, DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault)]
[JsonSerializable(typeof(HandRecord))]
internal sealed partial class HandJson : JsonSerializerContext;
