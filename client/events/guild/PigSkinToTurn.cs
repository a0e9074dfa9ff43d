using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How many pig skins the player is about to turn in: one number for all screens that ask for it.</summary>
public static class PigSkinToTurn
{
    private const string PIG_SKIN_TO_TURN_IN = "PIG_SKIN_TO_TURN_IN";
    private const int Usual = 10;

    public static event Action? OnChangePigSkinToTurn;

    public static int Amount
    {
        get => Preferences.Current.GetInt(PIG_SKIN_TO_TURN_IN, Usual);
        private set
        {
            if (value != Amount)
            {
                Preferences.Current.Set(PIG_SKIN_TO_TURN_IN, value);
                OnChangePigSkinToTurn?.Invoke();
            }
        }
    }

    /// <summary>The most that can be turned in at once.</summary>
    public static int Limit => Math.Clamp(UntilTop, 0, Math.Min(Held, SharedRules.MostTurnedIn));

    /// <summary>The last rank needs no more.</summary>
    private static int UntilTop => Config.mainHunterGuildItems.SelectMany(static t => t.ChildHunterGuildItems).Max(static r => r.TotalPsRequireToTurnIn) - Me.UserHunterGuild.PigSkin;

    private static int Held => Me.UserCurrency.PigSkin;

    /// <summary>The nearest amount that the player can turn in; 0 only without pig skins, or on the last rank.</summary>
    public static void Choose(int wanted) => Amount = Math.Clamp(wanted, Math.Min(1, Limit), Limit);
}
