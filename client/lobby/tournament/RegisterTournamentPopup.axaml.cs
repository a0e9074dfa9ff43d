/*
 * Shows the price and the chips of a first registration or of a buy-back, and sends the request
 * when the player agrees. OnCustomShow stores the RegisterType it is given; Coins, Gems and the
 * texts follow from it, with the amounts taken from Config. PressOk checks both prices, closes the
 * popup and hands the request to Deal.Claim, along with Refusals for the answers to a refused
 * player.
 */
using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What it costs to enter the tournament, or to buy new chips in it, and what the player gets for that.</summary>
public partial class RegisterTournamentPopup : PopupBase
{
    /// <summary>What the player is told when the server refuses a registration, or a withdrawal.</summary>
    internal static readonly Results Refusals = new()
    {
        [TournamentErrorCode.TournamentUnInit] = Results.Notice("popup_tour_notopen_in_server"),
        [TournamentErrorCode.TournamentUnStart] = static _ => PopupManager.Tell("popup_tour_notopen", ("datetime", CustomDateTime.ToPlayer(CustomDateTime.HereAt(Data.Tournament.Watch)))),
        [TournamentErrorCode.TournamentExpiredRegister] = Results.Notice("popup_tour_regtime_ended"),
        [TournamentErrorCode.UserNotEnoughtCoin] = Results.Toast("popup_general_insufficient_gold"),
        [TournamentErrorCode.TournamentPlayerFull] = Results.Notice("popup_tour_player_reachLimit"),
        [TournamentErrorCode.UserNotEnoughtGem] = Results.Toast("popup_general_insufficient_gem"),
        [TournamentErrorCode.TournamentHasStart] = Results.Silence,
        [TournamentErrorCode.UserIsPlaying] = Results.Notice("popup_tour_playing"),
        Else = Results.Silence,
    };

    private RegisterType registerType;

    public RegisterTournamentPopup()
    {
        InitializeComponent();
        okBtn.Click += (_, _) => PressOk();
        cancelBtn.Click += (_, _) => Close();
    }

    private bool IsFirst => registerType == RegisterType.First;
    private int Coins => IsFirst ? Config.coinToFirstRegister : Config.coinToSecondRegister;
    private int Gems => IsFirst ? 0 : Config.gemToSecondRegister;

    /// <param name="data">A <see cref="RegisterType"/>.</param>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        // Matches only an array of exactly one RegisterType; with anything else the former type
        // stays and nothing is redrawn here.
        if (data is [RegisterType type])
        {
            registerType = type;
            OnTexts();
        }
    }

    /// <summary>
    /// A first registration shows its coin price even when it is 0. A buy-back hides coins at 0 but
    /// shows gems in any case: 0 coins and 5 gems leave only the gem group.
    /// </summary>
    protected override void OnTexts()
    {
        titleTxt.Text = LocalizationManager.GetText(IsFirst ? "popup_tour_register_check" : "popup_tour_buyback_check");
        (coinGroup.IsVisible, gemGroup.IsVisible) = (IsFirst || Coins != 0, !IsFirst);
        foreach (var (label, amount) in ((Avalonia.Controls.TextBlock, int)[])[(chipTxt, IsFirst ? Config.chipFirstRegister : Config.chipSecondRegister), (coinTxt, Coins), (gemTxt, Gems)])
        {
            label.Text = amount.ToString("N0", CultureInfo.CurrentCulture);
        }
    }

    private void PressOk()
    {
        // A first registration asks for 0 gems here. When the coin check fails, the gem check
        // isn't run.
        if (Deal.CanPay(CurrencyType.Coin, Coins) && Deal.CanPay(CurrencyType.Gem, Gems))
        {
            Close();
            Deal.Claim(okBtn, (ok, error) => Api.RegisterTournament(registerType, ok, error), refusals: Refusals);
        }
    }
}
