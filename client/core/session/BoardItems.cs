using Avalonia.Media.Imaging;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>A board of the main screen.</summary>
public sealed class MainLeaderboardItem
{
    public List<LeaderboardItem> leaderboardItems { get; } = [];
    public LeaderboardItem? mineLeaderboardItem { get; set; }
}

public sealed class LeaderboardItem
{
    public string UserId { get; set; } = "";
    public UserUnit? UserUnit { get; set; }

    /// <summary>From 1.</summary>
    public int RankId { get; set; }
    public LeaderboardType LeaderboardType { get; set; }

    /// <summary>Coins or rating, as the board's type says.</summary>
    public long Special { get; set; }
}

/// <summary>A row of the boards for trophies and gifts.</summary>
public sealed class SocialTopItem
{
    public string UserId { get; set; } = "";
    public UserUnit? UserUnit { get; set; }
    public Bitmap? IconSpr { get; set; }
    public Bitmap? SubIconSpr { get; set; }
    public int Score { get; set; }

    /// <summary>The place, from 0, or <see cref="LeaderBoardManager.NoRank"/>.</summary>
    public int Rank { get; set; }
}

/// <summary>The rating of someone who chats.</summary>
public sealed class MMRMember
{
    public string UserId { get; set; } = "";
    public byte RankId { get; set; }
    public int MMR { get; set; }
    public int OldMMR { get; set; }
}
