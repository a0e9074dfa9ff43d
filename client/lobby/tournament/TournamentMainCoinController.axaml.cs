/*
 * Lists the coin prizes of the shown tournament and the player's own prize above them.
 * TournamentView calls Show on each change, and Show refills the list.
 */
namespace Velmora.Client;

/// <summary>What each place of a tournament wins in coins, and what the player's own place does.</summary>
public partial class TournamentMainCoinController : TournamentView
{
    private IReadOnlyList<PrizeRow> prizes = [];

    public TournamentMainCoinController()
    {
        InitializeComponent();
        // Rows read the field when they are drawn, so Show must assign prizes before it refreshes
        // the list.
        list.Setup(static () => new PrizeRowController { Classes = { "narrow" } }, (row, i) => row.Item = prizes[i]);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        list.ScrollTo(0);
    }

    protected override void Show()
    {
        var sums = Data.ShownTournament;
        titleTxt.Text = LocalizationManager.GetText("tournament_prize_txt02", sums.Day);
        // Without an own row the place is null, PrizeOf gives null, and the text says not
        // available.
        mineTxt.Text = sums.PrizeOf(Board.Mine?.Top) is { } coins ? CommonHelper.CoinToString(coins) : LocalizationManager.GetText("general_notavailable");
        prizes = sums.Prizes(isWhole: false);
        list.Refresh(prizes.Count);
    }
}
