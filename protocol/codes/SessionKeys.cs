namespace Velmora.Protocol;

/// <summary>Keys of the app version check and of the package versions.</summary>
public static class VersionKey
{
    public const byte Platform = 21;
    public const byte AppVersion = 22;

    /// <summary>1 without a link: the version is current. 1 with one: it must be updated. -1: it can be updated.</summary>
    public const byte Result = 23;
    public const byte Link = 24;
    public const byte NewestVersion = 25;
    public const byte Notes = 26;

    /// <summary>The version of the content that every game has.</summary>
    public const byte MainPackage = 28;
    public const byte GiftCodeEnable = 32;
    public const byte EnergyTabEnable = 33;
    public const byte TournamentButtonEnable = 34;
    public const byte TournamentInfoEnable = 35;
    public const byte NotesByLanguage = 36;
    public const byte Packages = 37;
    public const byte HandbookButtonEnable = 38;

    /// <summary>Asks for package versions as the game reads them now.</summary>
    public const byte IsNewForm = 39;
    public const byte ApkLink = 40;
}

/// <summary>Keys of the repair check, of the repair event and of the clock event.</summary>
public static class RepairKey
{
    public const byte ServerTime = 20;
    public const byte IsRepairing = 29;
    public const byte TsEnd = 30;
}

/// <summary>Keys within the gem packs and the daily items of a player's record.</summary>
public static class PackKey
{
    public const byte LastTimePurchase = 2;
    public const byte NextTimeCanClaim = 3;
    public const byte Status = 4;
    public const byte FinalTimeClaim = 5;
    public const byte Items = 6;

    // Within a daily item.
    public const byte ItemId = 3;
    public const byte ItemLastTimePurchase = 5;
}

/// <summary>How a gem pack or a daily item stands.</summary>
public static class PackStatus
{
    public const string None = "None";
    public const string Bought = "Bought";
}

/// <summary>Keys of the operations on an account that stand in no player's record.</summary>
public static class AccountKey
{
    /// <summary>A <see cref="UserForgotType"/>.</summary>
    public const byte ForgotType = 68;
}
