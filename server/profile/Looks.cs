/*
 * Changes a player's portrait, frame and table set after comparing the choice with OwnedRecord and
 * with the free rows of the catalogues. Portraits and frames share one path: the handler works out
 * whether the choice is allowed, then Change stores it in the profile, tells the others and
 * answers. Table sets have text ids and go their own way, ending in the same answer as the query
 * for them. A console command gives a set and puts it on at once.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>How a player looks to others, and the tables to the player. Only what is owned can be chosen; administrators own everything.</summary>
internal sealed class Looks(GameServer server) : Feature(server)
{
    private const int MaxText = 50;
    private const short NotOwned = 1;

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.ChangeUserAvatar, ChangeUserAvatar),
        new(OperationCode.ChangeAvatarFrame, ChangeAvatarFrame),
        new(OperationCode.GetTableSet, AnswerTableSets, IsForViewers: true),
        new(OperationCode.EquipTableSet, EquipTableSet),
    ];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands => [new("tableset PLAYER ID", "give a table set and put it on", GiveTableSet)];

    /// <summary>The table sets that the player owns, and the one in use.</summary>
    internal static string TableSetsOf(Account account) => JsonSerializer.Serialize(
        new TableSetData(account.Read(PlayerRecords.Profile).TableSet, [.. account.Read(PlayerRecords.Owned).TableSets]), LooksJson.Default.TableSetData);

    /// <summary>
    /// The role is looked at first, so for an administrator isOwned is not even called. Badges asks
    /// here too before a badge is worn.
    /// </summary>
    internal static bool Owns(Account account, Func<OwnedRecord, bool> isOwned) => account.Role == UserRole.Administrator || isOwned(account.Read(PlayerRecords.Owned));

    /// <summary>The catalogue gives it to everybody.</summary>
    private bool IsFree(ConfigGameType catalogue, int id) => Has(catalogue, r => r.Int("Id") == id && r.Bool("IsFree") == true);

    /// <summary>
    /// Looks through the "Content" rows until one fits. The condition decides what is asked: that
    /// an id is free, or merely that it exists.
    /// </summary>
    private bool Has(ConfigGameType catalogue, Func<ConfigJson, bool> isMeant) => Server.Get<Configuration>().Read(catalogue, document => document.Rows("Content").Any(isMeant));

    /// <summary>
    /// PlayerRecords.OwnedParts ties this key to TableSetsOf, so the answer holds both the owned
    /// sets and the one in use.
    /// </summary>
    private static void AnswerTableSets(Request request) => request.Answer(0, OwnRecord.Parts(request.Account, Key.TableSet));

    /// <summary>A link to a picture is never taken: everybody who sees the player would fetch it.</summary>
    private void ChangeUserAvatar(Request request)
    {
        var account = request.Account;
        // The cast accepts any byte; a type without a case of its own ends as not owned in the
        // switch below.
        var (type, value) = ((UserAvatarType)request.Get<byte>(Key.AvatarType), request.Text(Key.Value, MaxText));
        // NumberStyles.None takes digits only, so "12" is read as 12 while "-1" or " 12" is
        // refused. The length check for Facebook keeps an empty text from matching an empty id.
        bool isOwned = type switch
        {
            UserAvatarType.Basic => int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out int number) &&
                (Owns(account, o => o.Portraits.Contains(number)) || IsFree(ConfigGameType.SelectAvatarItemConfigVersion2, number)),
            UserAvatarType.Facebook => value.Length > 0 && value == account.Read(PlayerRecords.External).FacebookId,
            _ => false,
        };
        Change(request, isOwned, Key.UserAvatar, p => (p.AvatarType, p.Avatar) = (type, value));
    }

    private void ChangeAvatarFrame(Request request)
    {
        int frame = request.Int(Key.AvatarFrame, 0, byte.MaxValue);
        bool isOwned = Owns(request.Account, o => o.Frames.Contains(frame)) || IsFree(ConfigGameType.AvatarFrameItemConfigVersion2, frame);
        Change(request, isOwned, Key.AvatarFrame, p => p.AvatarFrame = frame);
    }

    /// <summary>
    /// The change comes as a delegate so that nothing is edited before ownership is settled. The
    /// part must name the field that the delegate sets, since it is what the others are told.
    /// </summary>
    private void Change(Request request, bool isOwned, byte part, Action<ProfileRecord> change)
    {
        if (!isOwned)
        {
            request.Answer(NotOwned);
            return;
        }

        // Edited before Parts is called, which reads the account: the other way round the others
        // would get the old look.
        change(request.Account.Edit(PlayerRecords.Profile));
        Server.Get<Presence>().TellOthers(request.Account, OwnRecord.Parts(request.Account, part));
        request.Answer();
    }

    private void EquipTableSet(Request request)
    {
        string id = request.Text(ClaimKey.Id, MaxText);
        // IsFree compares numbers, so the free rows are searched by text here.
        if (!Owns(request.Account, o => o.TableSets.Contains(id)) && !Has(ConfigGameType.TableSetConfigVersion, r => r.Text("Id") == id && r.Bool("IsFree") == true))
        {
            request.Answer(NotOwned);
            return;
        }

        request.Account.Edit(PlayerRecords.Profile).TableSet = id;
        AnswerTableSets(request);
    }

    /// <summary>
    /// Null stands for a wrong number of words or an unknown player; every other outcome is a
    /// sentence for the console.
    /// </summary>
    private string? GiveTableSet(string[] words)
    {
        if (words.Length != 2 || Server.Accounts.Find(words[0]) is not { } account)
        {
            return null;
        }

        if (!Has(ConfigGameType.TableSetConfigVersion, r => r.Text("Id") == words[1]))
        {
            return $"There is no table set {words[1]}.";
        }

        // Given before it is put on, because this way skips the ownership check of EquipTableSet.
        Server.Get<Gifts>().GiveTableSet(account, words[1], "Console");
        account.Edit(PlayerRecords.Profile).TableSet = words[1];
        return $"{account.DisplayName} plays with {words[1]}.";
    }
}

/// <summary>As the client reads it.</summary>
internal sealed record TableSetData(string EquippedTableSet, string[] PossessList);

[JsonSerializable(typeof(TableSetData))]
internal sealed partial class LooksJson : JsonSerializerContext;
