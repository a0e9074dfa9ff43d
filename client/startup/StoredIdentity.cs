using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// What opens the player's account on this device: the signing key, and what earlier versions left instead of it. Secrets lie in the
/// protected store; one that an earlier version left in the plain store moves there when it is first read.
/// The preview stage knows other accounts and has a key of its own. As long as one stage never had any it takes what opens the other, and
/// leaves it alone. Each server has accounts of its own, too: see <see cref="Visit"/>. While staff look at the game as another player
/// nothing of it changes.
/// </summary>
public static class StoredIdentity
{
    private const string UserIdKey = "userId";
    private const string SigningKeyKey = "_id";
    private const string PreviewKey = "_id.preview";
    private const string UsernameKey = "Username";
    private const string PasswordKey = "Password";
    private const string TokenKey = "LastFBAccessToken";
    private const string ServerKey = "_id.server";
    private static readonly string[] Legacy = [UserIdKey, UsernameKey, PasswordKey, TokenKey];

    public static string UserId => HasPreview ? "" : Preferences.Current.GetText(UserIdKey);
    public static string SigningKey => HasPreview || (!IsPreview && !HasLive) ? Preferences.Protected.GetText(PreviewKey) : Secret(SigningKeyKey);
    public static string Username => HasPreview ? "" : Preferences.Current.GetText(UsernameKey);
    public static string Password => HasPreview ? "" : Secret(PasswordKey);
    public static string Token => HasPreview ? "" : Secret(TokenKey);

    /// <summary>The token counts only while there is nothing else.</summary>
    internal static bool IsOnlyToken => Token.Length > 0 && (UserId + SigningKey + Username + Password).Length == 0;

    private static bool IsLocked => GameManager.instance?.dataCenter.IsLogInAs == true;

    private static bool IsPreview => GameManager.instance?.serverConfig.previewMode == true;

    /// <summary>The game is on the preview stage, and that has had a key.</summary>
    private static bool HasPreview => IsPreview && Preferences.Protected.Has(PreviewKey);

    private static bool HasLive => Legacy.Append(SigningKeyKey).Any(static key => Preferences.Current.Has(key) || Preferences.Protected.Has(key));

    /// <summary>The game plays on this server from now on. What opens the account on the last one is no business of this one: it waits until the player is back there.</summary>
    public static void Visit(string server)
    {
        string last = Preferences.Protected.GetText(ServerKey, server);
        Preferences.Protected.Set(ServerKey, server);
        if (last == server)
        {
            return;
        }

        foreach (var store in (Preferences[])[Preferences.Current, Preferences.Protected])
        {
            foreach (string key in Legacy.Append(SigningKeyKey).Append(PreviewKey))
            {
                Move(store, key, $"{key}@{last}");
                Move(store, $"{key}@{server}", key);
            }
        }

        static void Move(Preferences store, string from, string to)
        {
            if (store.Has(from))
            {
                store.Set(to, store.GetText(from));
                store.Delete(from);
            }
        }
    }

    /// <summary>The key that came with a login.</summary>
    public static void KeepKey(string signingKey)
    {
        Store(signingKey);
        if (!IsPreview)
        {
            Preferences.Current.Delete(UserIdKey);
        }
    }

    /// <summary>Another account is opened on this device: nothing of the old one may lead back to it.</summary>
    public static void Replace(string signingKey)
    {
        Clear();
        Store(signingKey);
        Preferences.Protected.Save();
    }

    /// <summary>The next login makes a new account.</summary>
    public static void Clear()
    {
        if (IsLocked)
        {
            return;
        }

        if (IsPreview)
        {
            Preferences.Protected.Set(PreviewKey, "");
            return;
        }

        foreach (string key in Legacy.Append(SigningKeyKey))
        {
            Preferences.Current.Delete(key);
            Preferences.Protected.Delete(key);
        }

        if (Preferences.Protected.Has(PreviewKey))
        {
            // The preview stage has a key of its own, so this one must not borrow it. An empty key says so.
            Preferences.Protected.Set(SigningKeyKey, "");
        }
    }

    /// <summary>The account is deleted, and all settings go with it. What opens the other stage's account stays, and so do payments that are on their way.</summary>
    public static void Forget()
    {
        Clear();
        (string Key, string Value)[] others = [.. Legacy.Append(SigningKeyKey).Select(static key => (key, Preferences.Current.GetText(key)))];
        Preferences.Current.Clear(Receipts.IsNote);
        foreach (var (key, value) in others.Where(static o => o.Value.Length > 0))
        {
            Preferences.Current.Set(key, value);
        }
    }

    /// <summary>The same as <see cref="Clear"/>, but what opened the old account stays under a number, where support can find it again.</summary>
    public static void SetAside()
    {
        (string Key, string Value)[] old = [(SigningKeyKey, SigningKey), (UserIdKey, UserId), (UsernameKey, Username), (PasswordKey, Password), (TokenKey, Token)];
        int number = 1;
        while (old.Any(o => Preferences.Protected.Has($"{o.Key}.{number}")))
        {
            number++;
        }

        foreach (var (key, value) in old.Where(static o => o.Value.Length > 0))
        {
            Preferences.Protected.Set($"{key}.{number}", value);
        }

        Clear();
    }

    private static void Store(string signingKey)
    {
        if (!IsLocked)
        {
            Preferences.Protected.Set(IsPreview ? PreviewKey : SigningKeyKey, signingKey);
        }
    }

    private static string Secret(string key)
    {
        string old = Preferences.Current.GetText(key);
        if (old.Length > 0)
        {
            Preferences.Protected.Set(key, old);
            Preferences.Current.Delete(key);
        }

        return Preferences.Protected.GetText(key);
    }
}
