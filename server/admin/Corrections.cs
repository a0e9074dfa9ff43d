/*
 * Turns a staff member's request into a change of one player's role, name or balance, or makes the
 * gem packs of one or all players count as not yet bought. Staff hands each request to a method
 * here, which finds the player by Staff.Target, so nobody can correct a stronger role. What makes
 * no sense ends in an exception from Require, before the request is answered. Edit leaves the work
 * to SetRole, Rename or Change, and both ways of renewing offers end in the same RenewOffers for
 * one account.
 */
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Staff correct what a player is called, has and may do.</summary>
internal sealed class Corrections(GameServer server) : Feature(server)
{
    /// <summary>Finds who has bought something without reading all documents.</summary>
    public static readonly Schema Tables = new("correction", "CREATE INDEX document_offer ON document(account) WHERE kind='offer'");

    private const int LongestName = 200;

    /// <summary>Where each amount lies in the record that is sent.</summary>
    private static readonly (byte Group, byte Field, CurrencyType Currency)[] Amounts =
    [
        (Key.UserCurrency, Key.Coin, CurrencyType.Coin),
        (Key.UserCurrency, Key.Gem, CurrencyType.Gem),
        (Key.UserCurrency, Key.PigSkin, CurrencyType.PigSkin),
        (Key.UserCurrency, Key.Key, CurrencyType.Key),
        (Key.UserTournamentInfo, Key.Chip, CurrencyType.Chip),
        (Key.UserStatistic, Key.MMR, CurrencyType.MMR),
        (Key.UserVip, Key.Exp, CurrencyType.VipExp),
        (Key.UserEventItem, Key.Item, CurrencyType.EventItem),
    ];

    public override IReadOnlyList<Operation> Operations => [];

    /// <summary>
    /// None of these names a weakest role, so the default of StaffCommand applies. SetRole asks for
    /// more by itself.
    /// </summary>
    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.EditProfileUser, Edit),
        new(AdminToolCommand.ResetAllFTBUser, RenewOffers),
        new(AdminToolCommand.ResetAllFTB, RenewAllOffers),
    ];

    private void Edit(Request request)
    {
        // The player's id lies beside the user's record, so it is read before Enter steps into
        // that record. The reason and the values lie inside.
        var target = Staff.Target(request);
        request.Enter(AdminKey.User);
        string reason = Staff.Reason(request, Key.Reason);
        // One request makes one kind of change: with a role in it, a name or an amount is not
        // looked at.
        if (request.Has(Key.UserRole))
        {
            SetRole(request, target, reason);
        }
        else if (request.Has(Key.DisplayName))
        {
            Rename(request, target);
        }
        else
        {
            Change(request, target, reason);
        }

        request.Answer();
    }

    private static void Require(bool isSound)
    {
        if (!isSound)
        {
            throw Staff.Invalid();
        }
    }

    private static void SetRole(Request request, Account target, string reason)
    {
        request.Require(UserRole.Administrator);
        var role = (UserRole)request.Get<byte>(Key.UserRole);
        // A cast takes any byte, so numbers without a role are refused here, and so is the role
        // that the player already has.
        Require(Enum.IsDefined(role) && role != target.Role);
        target.SetRole(role, reason, request.Account);
        target.TellParts(Key.UserRole);
    }

    private void Rename(Request request, Account target)
    {
        var (names, name) = (Server.Get<Names>(), DisplayNames.Of(request.Text(Key.DisplayName, LongestName)));
        Require(names.FaultOf(target, name) == PlayerInfomationErrorCode.Ok);
        // Logged before the renaming, since the text needs the old name.
        Server.Accounts.Log(target, "DisplayName", 0, 0, $"{target.DisplayName} > {name}", request.Account);
        names.Rename(target, name);
    }

    /// <summary>Adds amounts to a player's balances, or takes them when they are negative. No balance falls below 0.</summary>
    private void Change(Request request, Account target, string reason)
    {
        // The first entry of Amounts whose group and field are both sent decides, and further
        // amounts in the request are ignored. Without a match Find gives the default tuple, whose
        // group is 0, and the next line refuses it.
        var (group, field, currency) = Array.Find(Amounts, a => request.Has(a.Group) && new CustomParameter(request.Get<Dictionary<byte, object?>>(a.Group)).ContainsKey(a.Field));
        Require(group != 0);
        request.Enter(group);
        // Coins are read as a long and the rest as an int, so a new currency must be read in the
        // type that clients send.
        long amount = currency == CurrencyType.Coin ? request.Get<long>(field) : request.Get<int>(field);
        if (currency == CurrencyType.Chip)
        {
            Require(Server.Get<Tournaments>().AddChips(target, amount, reason, request.Account) != 0);
            target.TellParts(Key.UserTournamentInfo);
            return;
        }

        // The balance is compared afterwards because AddCurrency may give less than was asked.
        // Taking 50 from a balance of 0 leaves 0, and staff then hear that nothing was done.
        long before = target[currency];
        Server.Get<Gifts>().AddCurrency(target, currency, amount, reason, request.Account);
        Require(target[currency] != before);
    }

    private void RenewOffers(Request request)
    {
        RenewOffers(Staff.Target(request), request.Account);
        request.Answer();
    }

    private void RenewAllOffers(Request request)
    {
        var by = request.Account;
        Server.Accounts.Log(by, "FirstPurchases", 0, 0, "", by);
        request.Answer();
        // INDEXED BY makes SQLite fail rather than scan the table when document_offer can't serve
        // the query, so the condition must stay the one of that index.
        Server.Each(Server.Store.Read("SELECT account FROM document INDEXED BY document_offer WHERE kind='offer'", static r => r.GetString(0)), id =>
        {
            if (Server.Accounts.Find(id) is { } account)
            {
                RenewOffers(account, by);
            }
        });
    }

    /// <summary>Each gem pack brings what only the first purchase brings, once more.</summary>
    private void RenewOffers(Account account, Account by)
    {
        // Also true when there are no packs at all. The document is then neither edited nor
        // logged, and the player is told nothing.
        if (account.Read(PlayerRecords.Offer).GemPacks.Values.All(static count => count == 0))
        {
            return;
        }

        // Clients are told of these packs only: what is left out stays as it was there.
        var packs = account.Edit(PlayerRecords.Offer).GemPacks;
        // The keys are copied so that the loop doesn't walk through the collection that it writes
        // to.
        foreach (int pack in packs.Keys.ToArray())
        {
            packs[pack] = 0;
        }

        Server.Accounts.Log(account, "FirstPurchase", 0, 0, "", by);
        account.TellParts(Key.GemPackPurchaseCounts);
    }
}
