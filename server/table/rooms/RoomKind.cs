using System.Security.Cryptography;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What is played at a table, and who finds it.</summary>
public sealed record RoomKind(
    string Name,
    long Stake,
    ThirteenCardGameMode Mode,
    byte MaxPlayer = 4,
    bool IsVisible = true,
    bool IsOpen = true,
    string Password = "",
    ThirteenCardGamePlayMode PlayMode = ThirteenCardGamePlayMode.Normal,
    bool IsRank = false)
{
    /// <summary>The length of a series in the annihilation mode.</summary>
    public const byte SeriesLength = 5;

    private const int MaxText = 50;
    private const int PasswordLength = 16;

    public static readonly RoomKind Ranked = new("Rank", 10_000, ThirteenCardGameMode.BasicMode, IsVisible: false, Password: "3", IsRank: true);

    public static readonly RoomKind Tournament =
        new("Tournament", TournamentRules.Stake, ThirteenCardGameMode.BasicMode, IsVisible: false, Password: "1", PlayMode: ThirteenCardGamePlayMode.Tournament);

    public bool IsSeries => Mode == ThirteenCardGameMode.AnnihilationMode;
    public bool IsTournament => PlayMode == ThirteenCardGamePlayMode.Tournament;

    /// <summary>Nobody has to press a button for the next hand.</summary>
    public bool StartsByItself => !IsSeries && (IsVisible || IsRank || IsTournament);

    /// <summary>Whoever comes may have a seat.</summary>
    public bool IsForAll => (IsVisible || IsRank) && IsOpen && !IsTournament && Password == (IsRank ? Ranked.Password : "");

    /// <summary>Computer players take the seats that stay free.</summary>
    public bool HasCompany => IsForAll || IsTournament;

    /// <summary>
    /// A player's table that no list shows gets a password of the server, whatever the client sent: else whoever counts up room numbers gets in.
    /// </summary>
    public RoomKind Lock() => IsVisible || IsTournament ? this : this with { Password = RandomNumberGenerator.GetHexString(PasswordLength) };

    /// <summary>The room that a client wants to have.</summary>
    public static RoomKind Read(Request request)
    {
        var properties = new CustomParameter(request.Get<Dictionary<byte, object?>>(RoomKey.CustomRoomProperties));
        var kind = new RoomKind(
            request.Text(RoomKey.RoomName, MaxText),
            request.Get<long>(RoomKey.Coin),
            (ThirteenCardGameMode)properties.GetByte(RoomProperty.GameMode, byte.MaxValue),
            request.Get<byte>(RoomKey.MaxPlayer),
            request.Get<bool>(RoomKey.IsVisible),
            request.Get<bool>(RoomKey.IsOpen),
            request.Text(RoomKey.Password, MaxText),
            (ThirteenCardGamePlayMode)properties.GetByte(RoomProperty.PlayMode),
            properties.GetBool(RoomProperty.IsRank));
        bool isSound = Enum.IsDefined(kind.Mode) && Enum.IsDefined(kind.PlayMode) && kind.MaxPlayer is 2 or 4 && !(kind.IsSeries && kind.MaxPlayer != 2) &&
            (kind.IsTournament || kind.Stake is > 0 and <= SharedRules.HighestStake);
        return !isSound ? throw Request.Malformed() : kind.IsTournament ? Tournament : kind;
    }
}
