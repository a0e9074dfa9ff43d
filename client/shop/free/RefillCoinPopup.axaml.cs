using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Once a day VIP players who have lost all their coins get some back.</summary>
public partial class RefillCoinPopup : PopupBase
{
    public RefillCoinPopup()
    {
        InitializeComponent();
        okBtn.Click += (_, _) => PressOk();
    }

    /// <summary>The server would pay now.</summary>
    public static bool IsDue =>
        Data.TsCoinRefill < Data.CurrentMillitime && Level.OutOfCoinRefill != 0 && Data.applicationUser.UserCurrency.Coin + Refund < Config.LeastCoins;

    /// <summary>The fee that the player could take back from a tournament.</summary>
    private static int Refund => TournamentState.Now.Step == TournamentStep.Leave ? Config.coinToFirstRegister : 0;

    private static VipLevelItem Level => IngameManager.instance.vipConfigGame.GetVipLevelItem(Data.applicationUser.UserVip.Exp);

    public void PressOk()
    {
        Deal.Claim(okBtn, static (ok, error) => Api.RefillCoin(ok, error), static _ => MusicManager.PlaySFS(MusicType.CoinsBeingCollectedSFX));
        Close();
    }

    protected override void OnEnabled()
    {
        var vip = Data.applicationUser.UserVip;
        Listen(OnUpdateExp, h => vip.OnUpdateExp += h, h => vip.OnUpdateExp -= h);
    }

    protected override void OnTexts() => OnUpdateExp();

    private void OnUpdateExp()
    {
        coinTxt.Text = Level.OutOfCoinRefill.ToString("+#,0", CultureInfo.CurrentCulture);
        vipTxt.Text = LocalizationManager.GetText("refill_words", ("level", Level.Level));
    }
}
