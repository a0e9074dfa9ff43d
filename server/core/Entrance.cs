using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>How players come in and go, and what a client asks before it lets them play.</summary>
internal sealed class Entrance(GameServer server) : Feature(server)
{
    private const int MaxLength = 200;
    private const int MostOfDevice = 5;
    private const int MostOfAddress = 30;

    // Of new accounts: each brings coins.
    private readonly Quota ofDevice = new(server.Time, MostOfDevice, TimeSpan.FromDays(1));
    private readonly Quota ofAddress = new(server.Time, MostOfAddress, TimeSpan.FromHours(1));

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.Login, Login, IsOpen: true, IsForViewers: true),
        new(OperationCode.Logout, Logout, IsOpen: true, IsForViewers: true),
    ];

    public override void OnMinute()
    {
        // Whose right has ended would still hear all that the player is told, and whose player is gone would look at nobody.
        foreach (var view in Server.Views.Where(v => !v.MayLook || Server.Get<Deletions>().EndOf(v.Account!) > 0))
        {
            view.SendAway();
        }

        Server.Raise(EventCode.OnEveryMinute, new() { [RepairKey.ServerTime] = Server.Clock.Now });
    }

    /// <summary>A signing key opens its account, and so does a user name with its password. Whoever brings neither is new here.</summary>
    private void Login(Request request)
    {
        // The usual login names no form.
        bool hasForm = request.Has(PlayerParameterCode.LoginType);
        var form = (LoginForm)request.Get(PlayerParameterCode.LoginType, byte.MaxValue);
        string key = Optional(request, PlayerParameterCode.SigningKey);
        string username = Optional(request, PlayerParameterCode.Username);
        string device = request.Session.Device = Optional(request, PlayerParameterCode.Device);
        if (hasForm && form == LoginForm.UserId)
        {
            LoginAs(request);
        }
        else if (key.Length > 0)
        {
            Enter(request, Server.Accounts.FindByKey(key), key);
        }
        else if (username.Length > 0 || (hasForm && form == LoginForm.Account))
        {
            LoginByPassword(request, username, Optional(request, PlayerParameterCode.Password), device);
        }
        else if (Optional(request, PlayerParameterCode.Token).Length > 0 || (hasForm && form == LoginForm.Facebook))
        {
            // Nobody here can tell whether such a token is genuine.
            request.Answer((short)LoginErrorCode.ErrorWhenLoginFacebook);
        }
        else if (!IsShutOut(request, UserRole.User))
        {
            LoginAnew(request, device);
        }
    }

    private void LoginByPassword(Request request, string username, string password, string device) => Server.Get<GameAccounts>().Open(
        request, username, password, account => Enter(request, account, account == null ? null : Server.Accounts.NewKey(account, device), isNewKey: true));

    /// <summary>A link gets one new account: a client that has missed the answer asks again, and hears of the same. Those from outside are counted.</summary>
    private void LoginAnew(Request request, string device)
    {
        var session = request.Session;
        var guest = session.NewKey == null ? null : Server.Accounts.FindByKey(session.NewKey);
        if (guest == null && !(session.IsLocal || Quota.TryUse((ofDevice, device), (ofAddress, Quota.PlaceOf(session.Address)))))
        {
            request.Answer((short)LoginErrorCode.RegisterHasLimit);
            return;
        }

        if (guest == null)
        {
            guest = Welcome(isEnglish: request.Get(PlayerParameterCode.SystemLanguage, 0) == (int)SystemLanguage.English);
            session.NewKey = Server.Accounts.NewKey(guest, device);
            Server.OnFailure(() => session.NewKey = null);
        }

        Enter(request, guest, session.NewKey, isNewKey: true);
    }

    /// <summary>For administrators only. They never get the player's own key.</summary>
    private void LoginAs(Request request)
    {
        if (!request.Session.MayAct)
        {
            throw new RefusedException(ErrorCode.OperationNotAuthorized);
        }

        request.Require(UserRole.Administrator);
        if (Server.Accounts.Find(request.Text(PlayerParameterCode.UserId, MaxLength)) is not { } account || Server.Get<Deletions>().EndOf(account) > 0)
        {
            request.Answer((short)LoginErrorCode.UserDoesNotExists);
            return;
        }

        var viewer = request.Session.Viewer ?? request.Account;
        Server.Accounts.Log(account, "LoginAs", 0, 0, "Console", viewer);
        request.Session.LookAs(account, viewer);

        // Of what a login brings only that which changes nothing for the player.
        var reply = Record(account);
        Server.Get<WebEntrance>().Admit(request.Session, reply);
        Server.Get<Closure>().OnLogin(account, reply);
        Server.Get<TestIdentities>().OnLogin(account, reply);
        Server.Get<Attendance>().OnLogin(account, reply);
        Server.Get<Timetable>().OnLogin(account, reply);
        request.Answer(0, reply);
    }

    /// <param name="key">What opens the account, told to the client if it is new.</param>
    private void Enter(Request request, Account? account, string? key, bool isNewKey = false)
    {
        if (account == null || Server.Get<Deletions>().EndOf(account) > 0)
        {
            request.Answer((short)LoginErrorCode.UserDoesNotExists);
            return;
        }

        if (IsShutOut(request, account.Role, hasHand: Server.Get<Tables>().HandOf(account) != null))
        {
            return;
        }

        account.TsLastSeen = Server.Clock.Now;
        int language = request.Get(PlayerParameterCode.SystemLanguage, 0);
        if (language > 0)
        {
            account.Edit(PlayerRecords.Profile).Language = language;
        }

        Server.Get<Origins>().KeepOrigin(account, request.Session.Address, request.Session.Device, request.Get(PlayerParameterCode.AppVersion, 0), language);
        var reply = Record(account);
        if (isNewKey)
        {
            reply[PlayerParameterCode.SigningKey] = key;
        }

        request.Session.Enter(account, reply, key);
        request.Answer(0, reply);
    }

    private Dictionary<byte, object?> Record(Account account) => new(OwnRecord.All(account))
    {
        [PlayerParameterCode.CurrentMillitime] = Server.Clock.Now,
        [PlayerParameterCode.UTCTimeMilliseconds] = Server.Clock.Utc,
    };

    /// <summary>While the server is closed or under repair, and from places that are shut out, only staff come in.</summary>
    /// <param name="hasHand">Whoever has lost the link in the middle of a hand may play it to its end.</param>
    private bool IsShutOut(Request request, UserRole role, bool hasHand = false)
    {
        var refusal = hasHand ? null : Server.Get<Closure>().Refusal(role);
        var fault = refusal != null ? LoginErrorCode.ServerRepairing : role < UserRole.User ? LoginErrorCode.Ok : Server.Get<Bans>().FaultOf(request.Session);
        if (fault == LoginErrorCode.Ok)
        {
            return false;
        }

        request.Answer((short)fault, refusal);
        return true;
    }

    private Account Welcome(bool isEnglish)
    {
        bool isFirst = Server.Settings.IsFirstPlayerAdministrator && !Server.Accounts.HasAny();
        var guest = Server.Accounts.Create(GuestNames.Next(Server.Random, isEnglish), UserRole.User);
        if (isFirst)
        {
            guest.SetRole(UserRole.Administrator, nameof(Welcome));
        }

        guest.ChangeBalance(CurrencyType.Coin, Server.Settings.StartCoins, nameof(Welcome));
        guest.ChangeBalance(CurrencyType.Gem, 100, nameof(Welcome));
        guest.ChangeBalance(CurrencyType.Key, 1, nameof(Welcome));
        guest.Edit(PlayerRecords.Profile).Avatar = Server.Random.Next(OwnedRecord.FreePortraits).ToString(CultureInfo.InvariantCulture);
        var quests = guest.Edit(PlayerRecords.Quest);
        (quests.TsNextDaily, quests.TsNextWeekly) = (Server.Clock.Tomorrow, Server.Clock.NextWeek);
        return guest;
    }

    private void Logout(Request request)
    {
        request.Session.Leave();
        request.Answer();
    }

    private static string Optional(Request request, byte key) => request.Has(key) ? request.Text(key, MaxLength) : "";
}
