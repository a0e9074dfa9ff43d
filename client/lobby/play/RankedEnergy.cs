using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The energy for ranked play at one moment. It comes back by itself: the record only tells when it is full again.</summary>
/// <param name="Regular">What comes back.</param>
/// <param name="Bonus">What was given on top.</param>
/// <param name="Cap">The most that comes back.</param>
/// <param name="Seconds">Whole seconds until the next unit.</param>
public readonly record struct RankedEnergy(int Regular, int Bonus, int Cap, long Seconds)
{
    /// <summary>The player's own, now.</summary>
    public static RankedEnergy Current
    {
        get
        {
            var data = Data;
            return At(data.applicationUser.UserEnergy, data.CurrentMillitime, data.TimerForOneEnergy);
        }
    }

    /// <summary>May be more than <see cref="Cap"/>.</summary>
    public int Total => Regular + Bonus;
    public bool IsRefilling => Regular < Cap;

    /// <summary>The time to the next unit; the minutes may go beyond an hour.</summary>
    public string Countdown => TimeLook.Minutes.Write(Seconds);

    /// <param name="now">The server's clock.</param>
    /// <param name="timeForOne">What a unit takes without a bonus, in ms.</param>
    public static RankedEnergy At(UserEnergy record, long now, int timeForOne)
    {
        int cap = record.MaxEnergy + record.BonusMaxEnergy;
        int period = Math.Max(SharedRules.ShortestEnergyPeriod, timeForOne - record.BonusRefill);
        long untilFull = record.TsLastUpdate - now;

        // The unit that is coming back counts as missing until its time is over.
        int missing = (int)(((float)untilFull / period) + 1);
        int regular = Math.Max(0, Math.Min(cap, cap - missing));
        return new(regular, record.BonusEnergy, cap, ((untilFull - ((missing - 1L) * period)) / 1000) + 1);
    }
}
