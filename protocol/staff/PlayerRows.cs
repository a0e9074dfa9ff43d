namespace Velmora.Protocol;

/// <summary>Somebody was given a role.</summary>
/// <param name="AdminUserId">Who gave it; nobody for the server's own console.</param>
public readonly record struct RoleRow(string UserId, string AdminUserId, string UserRole, string Reason, long TsCreate)
{
    public object?[] Wire => [UserId, AdminUserId, UserRole, Reason, TsCreate];

    public static RoleRow Read(object?[] row) => new(row.Text(0), row.Text(1), row.Text(2), row.Text(3), row.Long(4));
}

/// <summary>Somebody of the staff.</summary>
public readonly record struct StaffMemberRow(string UserId, string UserRole)
{
    public object?[] Wire => [UserId, UserRole];

    public static StaffMemberRow Read(object?[] row) => new(row.Text(0), row.Text(1));
}

/// <summary>A mail that staff have sent.</summary>
/// <param name="UserIdSend">Whose name stands under it; empty for the game's own.</param>
/// <param name="UserIds">Who got it, unless everybody did.</param>
/// <param name="IsLocalization">Title and content are keys of texts.</param>
/// <param name="AdminUserId">Who has made it.</param>
public readonly record struct SentMailRow(
    string UserIdSend, string[] UserIds, bool IsLocalization, long TsSend, string Content, string Title, Gift[] Gifts, (string Name, string Value)[] Replaces, string AdminUserId, bool IsForAll)
{
    public object?[] Wire =>
    [
        UserIdSend, UserIds, IsLocalization, TsSend, Content, Title, Gifts.Select(static g => (object?)new object?[] { (byte)g._GiftType, g.Value }).ToArray(),
        Replaces.Select(static r => (object?)new object?[] { r.Name, r.Value }).ToArray(), AdminUserId, IsForAll,
    ];

    public static SentMailRow Read(object?[] row) => new(
        row.Text(0), row.Texts(1), row.Flag(2), row.Long(3), row.Text(4), row.Text(5), [.. row.Rows(6).Select(static g => new Gift((GiftType)g.Byte(0), g.Int(1)))],
        [.. row.Rows(7).Select(static r => (r.Text(0), r.Text(1)))], row.Length > 8 ? row.Text(8) : "", row.Length > 9 ? row.Flag(9) : row.Texts(1).Length == 0);
}

/// <summary>What a player was called before.</summary>
/// <param name="TsCreate">When the name was given up.</param>
public readonly record struct FormerNameRow(string DisplayName, long TsCreate)
{
    public object?[] Wire => [DisplayName, TsCreate];

    public static FormerNameRow Read(object?[] row) => new(row.Text(0), row.Long(1));
}

/// <summary>What somebody has written to those who make the game.</summary>
/// <param name="UserId">Empty when the writer was not logged in.</param>
/// <param name="FeedbackType">0 tells of a fault.</param>
public readonly record struct FeedbackRow(string UserId, string Message, int FeedbackType, long TsCreate)
{
    public object?[] Wire => [UserId, Message, FeedbackType, TsCreate];

    public static FeedbackRow Read(object?[] row) => new(row.Text(0), row.Text(1), (int)row.Number(2), row.Long(3));
}

/// <summary>What a player has told the staff of another.</summary>
public readonly record struct ReportRow(string ReportId, string UserId, ReportType ReportType, string Reason, string Note, string UserIdCreate, long TsCreate)
{
    public object?[] Wire => [ReportId, UserId, (byte)ReportType, Reason, Note, UserIdCreate, TsCreate];

    public static ReportRow Read(object?[] row) => new(row.Text(0), row.Text(1), (ReportType)row.Byte(2), row.Text(3), row.Text(4), row.Text(5), row.Long(6));
}

/// <summary>A hand that a player has played.</summary>
public readonly record struct PlayedHandRow(string HandId, long TsCreate)
{
    public object?[] Wire => [HandId, TsCreate];

    public static PlayedHandRow Read(object?[] row) => new(row.Text(0), row.Long(1));
}
