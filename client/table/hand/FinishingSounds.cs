/*
 * Turns the seats' states into sounds, depending on how many were dealt in; for counts other than
 * three and four it stays silent. Two flags remember what has been heard, and StartHand must clear
 * them before each hand, or the next one stays mute.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Tells by ear that somebody is through, or locked, while the others play on: each of it once a hand.</summary>
public sealed class FinishingSounds
{
    private bool hasShow45SFX;
    private bool hasShow46SFX;

    public void StartHand() => (hasShow45SFX, hasShow46SFX) = (false, false);

    /// <param name="dealt">How many play this hand.</param>
    public void FollowStates(IReadOnlyList<EndTurnState> states, int dealt)
    {
        bool isFirstOut = states.Contains(EndTurnState.NHAT);
        int locked = states.Count(static s => s == EndTurnState.CONG);
        switch (dealt)
        {
            // Shares its flag with the first finish below, so whichever comes first silences the
            // other for this hand.
            case 4 when locked == 1:
                Once(ref hasShow46SFX, MusicType.PlayerLockedSFX);
                break;
            case 4 when locked == 0 && isFirstOut:
                Once(ref hasShow46SFX, MusicType.FinishDuringGameSFX);
                // Has its own flag, so a second finish is still heard after the first.
                if (states.Contains(EndTurnState.NHI))
                {
                    Once(ref hasShow45SFX, MusicType.FinishDuringGameSFX);
                }

                break;
            case 3 when locked == 0 && isFirstOut:
                Once(ref hasShow45SFX, MusicType.FinishDuringGameSFX);
                break;
        }
    }

    /// <summary>
    /// Takes the flag by reference, so that setting it here changes the field.
    /// </summary>
    private static void Once(ref bool isDone, MusicType sound)
    {
        if (!isDone)
        {
            isDone = true;
            MusicManager.PlaySFS(sound);
        }
    }
}
