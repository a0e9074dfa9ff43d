namespace Velmora.Runtime;

/// <summary>What a routine yields: seconds of game time, <see cref="Frame"/>, a condition, a task, a tween or another routine.</summary>
public readonly struct Wait
{
    internal enum Kind : byte
    {
        Frame, EndOfFrame, Seconds, RealSeconds, Condition, Steps,
    }

    internal Kind What { get; private init; }
    internal double Seconds { get; private init; }
    internal Func<bool>? Condition { get; private init; }
    internal IEnumerable<Wait>? Inner { get; private init; }

    /// <summary>Until the next frame.</summary>
    public static Wait Frame => default;

    /// <summary>Until everything else of this frame has run.</summary>
    public static Wait EndOfFrame => new() { What = Kind.EndOfFrame };

    /// <summary>Seconds that go on while game time stands still.</summary>
    public static Wait Real(double seconds) => new() { What = Kind.RealSeconds, Seconds = seconds };

    public static Wait Until(Func<bool> condition) => new() { What = Kind.Condition, Condition = condition };

    public static Wait For(IEnumerable<Wait> steps) => new() { What = Kind.Steps, Inner = steps };

    /// <summary>Until the task has ended, well or not: the routine reads its result, which throws what the task threw.</summary>
    public static Wait For(Task task)
    {
        Loop.Current.StirAfter(task);
        return Until(() => task.IsCompleted);
    }

    public static Wait For(Tween tween) => Until(() => tween.Ended);

    public static implicit operator Wait(double seconds) => new() { What = Kind.Seconds, Seconds = seconds };
}
