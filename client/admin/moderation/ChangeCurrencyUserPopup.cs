/*
 * Changes one balance of a player by an amount, sent as an EditProfileUser call. The currency in
 * argument 1 picks a row of Kinds, which gives the caption and the group and field of the record
 * to write. EditProfileUserPopup builds its balance buttons from the same table, so a new row
 * there is also a new button.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>Gives a player some of a currency, or takes it.</summary>
public sealed class ChangeCurrencyUserPopup : AdminForm
{
    /// <summary>What can be changed: the key of its name, and where it stands in a player's record.</summary>
    internal static readonly Dictionary<CurrencyType, (string Caption, byte Group, byte Field)> Kinds = new()
    {
        [CurrencyType.Coin] = ("currency_Coin", Code.UserCurrency, Code.Coin),
        [CurrencyType.Gem] = ("currency_Gem", Code.UserCurrency, Code.Gem),
        [CurrencyType.PigSkin] = ("currency_PigSkin", Code.UserCurrency, Code.PigSkin),
        [CurrencyType.Chip] = ("adtool_chip", Code.UserTournamentInfo, Code.Chip),
        [CurrencyType.MMR] = ("adtool_top_mmr", Code.UserStatistic, Code.MMR),
        [CurrencyType.Key] = ("currency_Key", Code.UserCurrency, Code.Key),
        [CurrencyType.VipExp] = ("currency_VipExp", Code.UserVip, Code.Exp),
        [CurrencyType.EventItem] = ("adtool_event_item", Code.UserEventItem, Code.Item),
    };

    public ChangeCurrencyUserPopup()
        : base("")
    {
        NeedsArguments = true;
        // Currencies other than coins travel as int, so a number that the cast would change is
        // refused: 3,000,000,000 would wrap to -1,294,967,296.
        var amount = Add(new NumberEntry<long>("adtool_amount")
        {
            Begins = static () => 0,
            Rule = n => Type == CurrencyType.Coin || n == (int)n ? null : "adtool_error_large",
        });
        var reason = Add(new TextEntry("adtool_reason") { IsLong = true, Begins = static () => "" });
        // Without a player or with an amount of zero there is no call. Group and field are nested
        // dictionaries, while the reason stands beside the group.
        Call = () => userUnit == null || amount.Value == 0 ? null : new(AdminToolCommand.EditProfileUser)
        {
            [AdminKey.UserId] = userUnit.UserId,
            [AdminKey.User] = new Dictionary<byte, object?>
            {
                // Only coins are counted in longs.
                [Kinds[Type].Group] = new Dictionary<byte, object?> { [Kinds[Type].Field] = Type == CurrencyType.Coin ? amount.Value : (object)(int)amount.Value },
                [Code.Reason] = reason.Value,
            },
            Success = "popup_adtool_changecurr_success",
            Failure = "popup_adtool_changecurr_fail",
        };
        Ends = FormEnd.Sent;
    }

    /// <summary>
    /// A currency missing from Kinds throws here, and in the call too.
    /// </summary>
    protected override string Caption => Kinds[Type].Caption;

    private CurrencyType Type => Argument<CurrencyType>(1);
}
