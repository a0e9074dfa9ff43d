namespace Velmora.Server;

/// <summary>Slows down who guesses at a password: after some wrong ones only one is looked at in a while, and the while doubles each time.</summary>
internal sealed class Guesses(TimeProvider time)
{
    private const int Free = 10;
    private static readonly TimeSpan First = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan Longest = TimeSpan.FromHours(1);
    private static readonly TimeSpan Memory = TimeSpan.FromDays(1);

    /// <summary>How many wrong ones in a row, and when the last one came.</summary>
    private readonly Dictionary<string, (int Count, long Last)> wrong = [];

    /// <summary>Whether another password is looked at; it counts as wrong until <see cref="Forget"/>.</summary>
    public bool MayTry(string name)
    {
        var (count, last) = wrong.GetValueOrDefault(name);
        if (count >= Free && time.GetElapsedTime(last) < Pause(count))
        {
            return false;
        }

        wrong[name] = (count + 1, time.GetTimestamp());
        return true;
    }

    /// <summary>The right one came.</summary>
    public void Forget(string name) => wrong.Remove(name);

    public void Tidy()
    {
        foreach (var (name, (_, last)) in wrong)
        {
            if (time.GetElapsedTime(last) > Memory)
            {
                wrong.Remove(name);
            }
        }
    }

    private static TimeSpan Pause(int count) => count - Free < 6 ? First * (1 << (count - Free)) : Longest;
}
