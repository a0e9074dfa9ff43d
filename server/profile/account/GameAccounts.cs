/*
 * Gives an existing account a user name and password, changes or replaces that password, and
 * checks it when somebody wants in. Create and Verify both end in Make, directly if the e-mail
 * address is already linked to the account, otherwise after a pin code sent to it. Open and
 * ChangePassword both go through Check, which accepts the account's own password or one sent by
 * letter, and slows down guessing. Hashing and checking run in the background, so the state is
 * looked at again afterwards where it may have changed meanwhile.
 */
using System.Security.Cryptography;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;
using MD5 = Velmora.Protocol.MD5;

namespace Velmora.Server;

/// <summary>Accounts with a user name and a password of the game's own, tied to a proven e-mail address.</summary>
internal sealed class GameAccounts(GameServer server) : Feature(server)
{
    private const int MaxLength = 200;
    private const int LoginsToOffer = 2;

    /// <summary>Letters and digits that can't be mistaken for one another.</summary>
    private const string Signs = "abcdefghijkmnpqrstuvwxyz23456789";
    /// <summary>
    /// Ten signs out of 32 give 2^50 possible passwords.
    /// </summary>
    private const int SentLength = 10;
    /// <summary>
    /// Kept in memory only, by the name that Check makes up from the account id. OnMinute drops
    /// entries whose last try is over a day old.
    /// </summary>
    private readonly Guesses guesses = new(server.Time);

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.CreateDorvikAccount, Create),
        new(OperationCode.VerifyDorvikAccount, Verify),
        new(OperationCode.ChangePassword, ChangePassword),
        new(OperationCode.ForgotPassword, SendPassword, IsOpen: true),
    ];

    private Identities Identities => Server.Get<Identities>();

    public override void OnMinute() => guesses.Tidy();

    /// <summary>Offers such an account once, to a player who comes back: that player means to stay. Never in the middle of a hand.</summary>
    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        // A login with an old room returns before the count, so it doesn't use up the offer; a
        // later login can still make it.
        if (reply.ContainsKey(Key.OldRoomId) || account.Read(GameAccountRecord.Document).Logins >= LoginsToOffer)
        {
            return;
        }

        // The first counted login makes 1 and offers nothing, the second makes 2 and offers, and
        // from then on the check above returns early. An account that has a user name at the
        // second gets no offer later.
        if (++account.Edit(GameAccountRecord.Document).Logins == LoginsToOffer && account.Username == null)
        {
            reply[Key.IsExitsDorvikAccount] = false;
        }
    }

    /// <summary>Finds the account that a name and password open, or none.</summary>
    public void Open(Request request, string username, string password, Action<Account?> then) =>
        Check(request, Server.Accounts.FindByUsername(username.Trim()), password, then);

    /// <summary>
    /// When IsRefused returns true it has already answered, so nothing may be answered after it. An
    /// address already linked to this very account needs no pin code.
    /// </summary>
    private void Create(Request request)
    {
        var wish = Read(request);
        if (IsRefused(request, wish))
        {
            return;
        }

        if (Identities.Find(Key.UserEmail, wish.Email) == request.Account)
        {
            Make(request, wish, DorvikAccountErrorCode.Confirmed);
            return;
        }

        Identities.Pins.Send(request, wish.Email);
        request.Answer();
    }

    private void Verify(Request request)
    {
        // The client sends the whole wish again, as Create keeps none of it here. The name may
        // differ from the one checked then, which is one more reason why Make checks it anew.
        var wish = Read(request);
        switch (Identities.Pins.Check(request.Account, wish.Email, request.Text(Key.PinCode, MaxLength)))
        {
            case PinCheck.Wrong:
                request.Answer((short)DorvikAccountErrorCode.PinCodeWrong);
                break;
            case PinCheck.Over:
                request.Answer((short)DorvikAccountErrorCode.ExpiredPinCode);
                break;
            default:
                Make(request, wish, DorvikAccountErrorCode.Ok);
                break;
        }
    }

    /// <summary>
    /// Nothing is written until the hash is ready and the wish has passed IsRefused once more, so a
    /// refusal at this point leaves the account as it was.
    /// </summary>
    private void Make(Request request, Wish wish, DorvikAccountErrorCode answer) => request.InBackground(() => Passwords.Hash(wish.Password), hash =>
    {
        // Somebody else may have been quicker.
        if (IsRefused(request, wish))
        {
            return;
        }

        var account = request.Account;
        account.Username = wish.Username;
        Server.Accounts.SetPassword(account, hash);
        Identities.Link(account, Key.UserEmail, wish.Email);
        request.Answer((short)answer);
    });

    /// <summary>
    /// Refuses in two ways. An account that already has a user name, a malformed address or a link
    /// that isn't allowed throws; faults that the player can mend are collected and answered
    /// together. For example, a taken name with a used address gives two entries in one answer.
    /// </summary>
    private bool IsRefused(Request request, Wish wish)
    {
        if (request.Account.Username != null || !AccountRules.IsEmail(wish.Email) || !Identities.MayLink(request.Account, Key.UserEmail, wish.Email))
        {
            throw Request.Malformed();
        }

        var faults = new Dictionary<byte, object?>();
        if (!AccountRules.IsUserName(wish.Username))
        {
            faults[DorvikAccountFault.UserNameInvalid] = true;
        }
        else if (Server.Accounts.FindByUsername(wish.Username) != null)
        {
            faults[DorvikAccountFault.UserNameIsTaken] = true;
        }

        if (Identities.Find(Key.UserEmail, wish.Email) is { } owner && owner != request.Account)
        {
            faults[DorvikAccountFault.EmailIsUsed] = true;
        }

        if (faults.Count > 0)
        {
            request.Answer((short)DorvikAccountErrorCode.WrongUserNameOrEmail, faults);
        }

        return faults.Count > 0;
    }

    /// <summary>
    /// The old password goes through Check, so wrong ones count as guesses, and an unused one from
    /// a letter is accepted too. The new one is hashed only after that.
    /// </summary>
    private void ChangePassword(Request request)
    {
        if (request.Account.Username == null)
        {
            request.Answer((short)ChangePasswordErrorCode.UserIsNull);
            return;
        }

        string wish = request.Text(Key.NewPassword, MaxLength);
        Check(request, request.Account, request.Text(Key.Password, MaxLength), account =>
        {
            if (account == null)
            {
                request.Answer((short)ChangePasswordErrorCode.PasswordWrong);
                return;
            }

            request.InBackground(() => Passwords.Hash(wish), hash =>
            {
                SetPassword(request, account, hash);
                request.Answer();
            });
        });
    }

    /// <summary>Goes by the address alone: a player who has lost the password may have forgotten the name too.</summary>
    private void SendPassword(Request request)
    {
        request.Require(UserRole.UserNonActivate);
        string address = Identities.Address(request);
        // An account without a user name is treated like none at all, since it has no password to
        // replace.
        if (Identities.Find(Key.UserEmail, address) is not { Username: { } username } owner)
        {
            request.Answer((short)ForgotPasswordErrorCode.UserDoesNotExists);
            return;
        }

        Identities.Letters.CountLetter(request, address);
        string password = RandomNumberGenerator.GetString(Signs, SentLength);
        // What is hashed is the MD5 text of the password, while the letter carries the password
        // itself. Check compares the client's text as it comes, so the client has to send that
        // same MD5 text.
        request.InBackground(() => Passwords.Hash(MD5.CreateMD5Hash(password)), hash =>
        {
            // There is room for one such hash, so a second letter makes the password of the first
            // useless. The account's own password is not touched here.
            var record = owner.Edit(GameAccountRecord.Document);
            (record.SentPassword, record.TsSent) = (hash, Server.Clock.Now);
            Identities.Letters.Send(address, "password", owner.Read(PlayerRecords.Profile).Language, ("username", username), ("password", password));
            request.Answer();
        });
    }

    /// <summary>Goes on with the account if this is its password, else with none. One from a letter takes the old one's place as soon as it is used.</summary>
    private void Check(Request request, Account? account, string password, Action<Account?> then)
    {
        // Who plays the account already is not held up by others who guess.
        string name = account == null ? "" : account.Session == request.Session ? $"{account.Id} here" : account.Id;
        // MayTry counts the try as wrong in advance, and only Forget below takes that back. During
        // a pause own stays null, so only a password from a letter can still succeed.
        byte[]? own = account == null || !guesses.MayTry(name) ? null : Server.Accounts.PasswordOf(account);
        byte[]? sent = account?.Read(GameAccountRecord.Document).GoodPassword(Server.Clock.Now);
        // Yields the very array that matched, which tells the next step which of the two passwords
        // it was. For an unknown name both are null, and so is the result.
        request.InBackground(() => Passwords.Check(password, own) ? own : sent != null && Passwords.Check(password, sent) ? sent : null, right =>
        {
            if (account == null || right == null || !Holds(account, right))
            {
                then(null);
                return;
            }

            guesses.Forget(name);
            // Compares references, not contents. A password from a letter now becomes the
            // account's own; if the old one was used instead, the one from the letter is dropped.
            if (right == sent)
            {
                SetPassword(request, account, sent);
            }
            else if (sent != null)
            {
                account.Edit(GameAccountRecord.Document).SentPassword = null;
            }

            then(account);
        });
    }

    /// <summary>It may have been changed while it was looked at.</summary>
    private bool Holds(Account account, byte[] password) =>
        password.SequenceEqual(Server.Accounts.PasswordOf(account) ?? []) || password.SequenceEqual(account.Read(GameAccountRecord.Document).SentPassword ?? []);

    /// <summary>Whoever came in by an older password is out again, on all devices: only the link that asks stays.</summary>
    private void SetPassword(Request request, Account account, byte[] hash)
    {
        Server.Accounts.SetPassword(account, hash);
        account.Edit(GameAccountRecord.Document).SentPassword = null;
        // The key is spared only if the asking link plays this account. Otherwise null is passed,
        // and a session that is playing it elsewhere is sent away.
        bool isHere = account.Session == request.Session;
        Server.Accounts.EndOtherKeys(account, isHere ? request.Session.Key : null);
        if (!isHere)
        {
            account.Session?.SendAway();
        }
    }

    /// <summary>
    /// The name is trimmed here as in Open, so a stray space at either end doesn't matter. The
    /// password is left exactly as sent, because it is hashed.
    /// </summary>
    private static Wish Read(Request request) =>
        new(request.Text(Key.Username, MaxLength).Trim(), request.Text(Key.Password, MaxLength), Identities.Address(request));

    private sealed record Wish(string Username, string Password, string Email);
}
