using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Where the button of the tournament lobby leads.</summary>
public enum TournamentStep
{
    None,
    Register,

    /// <summary>Out again, before play has begun.</summary>
    Leave,
    BuyBack,
    Play,
}

/// <summary>How that button looks. Grey can't be pressed.</summary>
public enum TournamentLook
{
    Grey,
    Yellow,
    Blue,
}

/// <summary>What the lobby's clock counts to.</summary>
/// <param name="About">The key of the text that says so.</param>
/// <param name="IsOnButton">The button counts too.</param>
public readonly record struct TournamentClock(string About, long End, bool IsOnButton = false);

/// <summary>What the tournament lobby shows and offers a player at one moment.</summary>
/// <param name="Title">The key of the button's text.</param>
/// <param name="Look">None leaves the button as it was.</param>
/// <param name="Clock">None hides it.</param>
public readonly record struct TournamentState(string Title, TournamentLook? Look, TournamentClock? Clock, TournamentStep Step = TournamentStep.None)
{
    /// <summary>The number of registrations that marks a player who is out for good.</summary>
    private const long Eliminated = 4;

    /// <summary>How it stands for the player now.</summary>
    public static TournamentState Now
    {
        get
        {
            var own = Me.UserTournamentInfo;
            return At(Data.Tournament.Times, Data.CurrentMillitime, own.RegisterCount, own.Chip);
        }
    }

    /// <param name="registerCount">How often the player has registered.</param>
    public static TournamentState At(EventTimes times, long now, long registerCount, int chip)
    {
        var play = times.Start <= now && now < times.Stop ? new TournamentClock("tournament_clock_play", times.Stop) : new("tournament_clock_none", now);
        return (registerCount, chip) switch
        {
            _ when now < times.Watch => new("tournament_new_tour_txt", TournamentLook.Grey, new("tournament_clock_open", times.Watch, true)),
            _ when now > times.Final => new("tournament_closed", TournamentLook.Grey, null),
            (TournamentRules.NotRegistered, _) when now < times.LastEntry =>
                new("tournament_registerperiod", TournamentLook.Yellow, new("tournament_clock_register", times.LastEntry, true), TournamentStep.Register),
            (TournamentRules.NotRegistered, _) => new("tournament_closed", TournamentLook.Grey, play),
            (Eliminated, _) => new("tournament_eliminated", null, play),
            _ when now < times.Start => new("tournament_starttime", TournamentLook.Yellow, new("tournament_clock_start", times.Start, true), TournamentStep.Leave),
            _ when now > times.Stop => new("tournament_summary", TournamentLook.Grey, new("tournament_clock_prizes", times.Final)),
            (_, >= TournamentRules.Stake) => new("general_playnow_txt", TournamentLook.Blue, play, TournamentStep.Play),
            (1, _) => new("tournament_buyback", TournamentLook.Yellow, play, TournamentStep.BuyBack),
            _ => new("tournament_eliminated", TournamentLook.Grey, play),
        };
    }
}
