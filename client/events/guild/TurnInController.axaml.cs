/*
 * Lets the player choose an amount by slider or number field and sends it to the server. The
 * amount itself lives in PigSkinToTurn, which keeps it within what can be turned in; Draw copies
 * it into both controls, and their changes come back through Choose. Changes of the purse or of
 * the guild's pig skins also lead to Draw, so limits and buttons follow them.
 */
using Avalonia;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Where pig skins are turned in: how many, and off they go.</summary>
public partial class TurnInController : View
{
    private const double FlightTime = 0.5;
    /// <summary>
    /// True while Draw sets the controls. Their ValueChanged would otherwise call Choose in the
    /// middle of it, with the limits only half set, and could overwrite the amount.
    /// </summary>
    private bool isDrawing;

    public TurnInController()
    {
        InitializeComponent();
        inputField.ValueChanged += (_, e) => Type(e.NewValue);
        inputField.LostFocus += (_, _) => Draw();
        slider.ValueChanged += (_, e) => Choose((int)e.NewValue);
        ButtonPigSkinTurnIn.Click += (_, _) => PressTurnIn();
    }

    /// <summary>Where the pig skins fly that are turned in.</summary>
    public Visual? endTransf { get; set; }

    private static bool IsTop => Config.GetChildHunterGuildItem(Me.UserHunterGuild.PigSkin).HunterRankLevel >= ChildHunterGuildItem.LastLevel;

    protected override void OnEnabled()
    {
        var (purse, guild) = (Me.UserCurrency, Me.UserHunterGuild);
        Listen(Draw, h => PigSkinToTurn.OnChangePigSkinToTurn += h, h => PigSkinToTurn.OnChangePigSkinToTurn -= h);
        Listen(Clamp, h => purse.OnUpdatePigSkin += h, h => purse.OnUpdatePigSkin -= h);
        Listen(Draw, h => guild.OnUpdatePigSkin += h, h => guild.OnUpdatePigSkin -= h);
        PigSkinToTurn.Choose(1);
        // Choose raises its event only if the stored amount changes; if it was 1 already, nothing
        // else would draw the view here.
        Draw();
    }

    private void Clamp()
    {
        // Choosing the same amount again fits it to the new limit: with 8 chosen and a limit that
        // has sunk to 5 it becomes 5, and 0 becomes 1 once there is something to turn in.
        PigSkinToTurn.Choose(PigSkinToTurn.Amount);
        Draw();
    }

    /// <summary>An empty field waits for the number that is typed next. Who leaves it so sees again what would be turned in.</summary>
    private void Type(decimal? amount)
    {
        if (amount != null)
        {
            Choose((int)amount);
        }
    }

    private void Choose(int amount)
    {
        if (!isDrawing && IsLive)
        {
            PigSkinToTurn.Choose(amount);
            Draw();
        }
    }

    private void Draw()
    {
        isDrawing = true;
        // With a limit of 0 the controls still get a maximum of 1, while the slider's minimum and
        // the amount are 0 and everything is disabled.
        int amount = PigSkinToTurn.Amount, most = Math.Max(1, PigSkinToTurn.Limit);
        slider.Minimum = Math.Min(1, PigSkinToTurn.Limit);
        (slider.Maximum, inputField.Maximum) = (most, most);
        slider.Value = amount;
        inputField.Value = amount;
        slider.IsEnabled = inputField.IsEnabled = ButtonPigSkinTurnIn.IsEnabled = amount > 0 && !IsTop;
        isDrawing = false;
    }

    private void PressTurnIn()
    {
        if (IsTop)
        {
            FloatingTextController.ShowFloatingText("popup_thg_max_level_reached");
            return;
        }

        // Kept in a local because the callbacks run later, when a change of the purse may already
        // have altered the shared amount.
        int amount = PigSkinToTurn.Amount;
        if (amount == 0 || !Deal.CanPay(CurrencyType.PigSkin, amount))
        {
            return;
        }

        MusicManager.PlaySFS(MusicType.ClaimAchievementSFX);
        Deal.Claim(
            ButtonPigSkinTurnIn,
            (ok, error) => Api.TurnInPigSkin(amount, ok, error),
            _ => CurrencyEffectManager.SetCurrencyEffect(startTransf, endTransf, amount, FlightTime, CurrencyType.PigSkin, static () => { }, isPlaySound: true),
            Deal.Sale);
    }
}
