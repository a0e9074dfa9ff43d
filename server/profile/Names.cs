using System.Text.Json.Serialization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Sells new names. The staff choose theirs for nothing.</summary>
internal sealed class Names(GameServer server) : Feature(server)
{
    /// <summary>Whoever types accents after their letters sends more characters than the name has.</summary>
    private const int LongestSent = 4 * Constance.MAX_LENGTH_DISPLAY_NAME;

    public override IReadOnlyList<Operation> Operations => [new(OperationCode.ChangeDisplayNameVer2, ChangeDisplayName)];

    public override IReadOnlyList<StaffCommand> StaffCommands => [new(AdminToolCommand.GetHistoryChangeDisplayNameUser, GetFormerNames)];

    private ConfigSettings Prices => Server.Get<Configuration>().Read(ConfigGameType.ShopOtherConfigVersion, static document => ConfigSettings.ShopOther.Build(document));

    /// <summary>What is neither wanted in names nor in messages.</summary>
    private IEnumerable<string> Banned =>
    [
        .. Server.Get<Configuration>().Read(ConfigGameType.LanguageFilterConfigVersion, static document => document.Texts("DisplayName")),
        .. Server.Get<Configuration>().Read(ConfigGameType.BadWordFilterVersion, static document => document.Text("Content") ?? "").Split(','),
    ];

    private void ChangeDisplayName(Request request)
    {
        var (account, name) = (request.Account, DisplayNames.Of(request.Text(Key.DisplayName, LongestSent)));
        if (FaultOf(account, name) is not PlayerInfomationErrorCode.Ok and var fault)
        {
            throw new RefusedException((short)fault);
        }

        if (account.Role == UserRole.User)
        {
            var (currency, prices) = ((CurrencyType)request.Get<byte>(ShopKey.Currency), Prices);
            int price = currency switch
            {
                CurrencyType.Gem => prices.gemToChangeDisplayName,
                CurrencyType.PigSkin => prices.pigSkinToChangeDisplayName,
                _ => 0,
            };
            Server.Get<Till>().Sell(account, currency, price, "DisplayName", SaleCodes.Player);
        }

        Rename(account, name);
        request.Answer(0, account.Changes.ToFly());
    }

    /// <summary>Why this player can't have the name.</summary>
    public PlayerInfomationErrorCode FaultOf(Account account, string name) =>
        DisplayNames.FaultOf(name, Banned) != NameFault.None ? PlayerInfomationErrorCode.ItemInvalid
        : name == account.DisplayName || IsTaken(name, account) ? PlayerInfomationErrorCode.DisplayNameHasExist
        : PlayerInfomationErrorCode.Ok;

    /// <summary>Tells the player, and whoever sees the name.</summary>
    public void Rename(Account account, string name)
    {
        account.Edit(FormerNames.Document).Names.Add(new(account.DisplayName, Server.Clock.Now));
        account.DisplayName = name;
        account.TellParts(Key.DisplayName);
        Server.Get<Presence>().TellOthers(account, OwnRecord.Parts(account, Key.DisplayName));
    }

    /// <summary>The newest first. No limit, or 0, is all of them.</summary>
    private static void GetFormerNames(Request request)
    {
        var (skip, limit) = request.Page(int.MaxValue);
        var names = Staff.Target(request).Read(FormerNames.Document).Names.AsEnumerable().Reverse();
        request.AnswerRows(names.Skip(skip).Take(limit == 0 ? int.MaxValue : limit).Select(static n => new FormerNameRow(n.DisplayName, n.TsCreate).Wire));
    }

    /// <summary>Capitals don't make another name, accents do.</summary>
    private bool IsTaken(string name, Account by) =>
        Server.Store.Read("SELECT display_name FROM account WHERE search_name=?1 AND id<>?2", static r => r.GetString(0), FoldedText.Of(name), by.Id)
            .Contains(name, StringComparer.OrdinalIgnoreCase);
}

/// <summary>What a player was called before, for the staff.</summary>
public sealed class FormerNames
{
    public static readonly Document<FormerNames> Document = new("names", NamesJson.Default.FormerNames);

    /// <summary>The oldest first.</summary>
    public List<FormerName> Names { get; set; } = [];
}

/// <param name="TsCreate">When it was given up, by the server's clock.</param>
public sealed record FormerName(string DisplayName, long TsCreate);

[JsonSerializable(typeof(FormerNames))]
internal sealed partial class NamesJson : JsonSerializerContext;
