/*
 * Sets up lists about what players did, wrote or were reported for. Each constructor gives the
 * base a Query to ask with, a Read to turn a raw row into a record, and the columns to draw it.
 * Former names and played hands need arguments before they can ask, reports can be asked for with
 * a player at argument 0, and feedback and top reports ask the same for everybody. Only the hand
 * list changes what opening a row does: it goes to a replay of the hand.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a player was called before.</summary>
public sealed class GetHistoryChangeDisplayNameUserPopup : AdminList<FormerNameRow>
{
    public GetHistoryChangeDisplayNameUserPopup()
        : base("adtool_names")
    {
        // The request concerns one player, so the list has nothing to ask for until arguments are
        // given.
        NeedsArguments = true;
        Query = () => About(new(AdminToolCommand.GetHistoryChangeDisplayNameUser) { [AdminKey.Limit] = 0, [AdminKey.Skip] = 0 });
        Read = FormerNameRow.Read;
        // Sorted here, newest name first, so the order of the rows in the answer does not matter.
        Order = static rows => rows.OrderByDescending(static r => r.TsCreate);
        (Total, Failure) = (static n => $"COUNT {n}", "LỖI");
        Columns = [new(2, Text(static r => r.DisplayName)) { Heading = "report_name" }, new(1, Date(static r => r.TsCreate, AdminTime.Minute)) { Heading = "report_time" }];
    }
}

/// <summary>What players have written to those who make the game.</summary>
public sealed class GetFeedbackPopup : AdminList<FeedbackRow>
{
    public GetFeedbackPopup()
        : base("adtool_feedback")
    {
        // Built without About, since it concerns no single player; it asks for the first 50
        // messages.
        Query = static () => new(AdminToolCommand.GetFeedback) { [AdminKey.Limit] = 50, [AdminKey.Skip] = 0 };
        Read = FeedbackRow.Read;
        Pause = 10;
        (Total, Failure) = (static n => $"Feedback: {n}", "Feedback: LỖI");
        // Type 0 is shown as a bug report, "Báo lỗi", and every other number as a suggestion. A
        // further type would therefore appear as a suggestion until it gets a case here.
        Columns =
        [
            new(1.6, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(1.4, Text(static r => r.FeedbackType == 0 ? "Báo lỗi" : "Đóng góp ý kiến"), Date(static r => r.TsCreate, AdminTime.Minute)) { Heading = "report_kind" },
            new(4, Text(static r => r.Message, lines: 3)) { Heading = "report_message" },
        ];
    }
}

/// <summary>What players have told of others, or of one.</summary>
public sealed class GetAllReportPopup : AdminList<ReportRow>
{
    public GetAllReportPopup()
        : base("adtool_reports")
    {
        UserIdAt = 0;
        // Goes through About, unlike the feedback query, so the same list can serve all reports or
        // those about one player. It is evaluated at each request.
        Query = () => About(new(AdminToolCommand.GetAllReport) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 200 });
        Read = ReportRow.Read;
        (Total, Missing, Failure) = (static n => $"Total: {n}", "Total: FAIL", "Total: FAIL");
        // Two players stand in each row: UserId is the one reported, UserIdCreate the one who
        // reported. Keep them apart when changing columns, or the blame falls on the wrong player.
        Columns =
        [
            new(1.7, Player(static r => r.UserId)) { Heading = "report_reported" },
            new(3.4, Member(static r => r.ReportType, "Report Type: "), Text(static r => r.Reason, "Reason: "), Text(static r => r.Note, "Note: ")) { Heading = "adtool_reason" },
            new(2.2, new NameCell<ReportRow>(static r => r.UserIdCreate), Date(static r => r.TsCreate, AdminTime.Exact, "TsCreate: ")) { Heading = "report_reported_by" },
        ];
    }
}

/// <summary>Who is reported most.</summary>
public sealed class GetTopReportPopup : AdminList<TopRow>
{
    public GetTopReportPopup()
        : base("adtool_top_reports")
    {
        // Asks for 500 rows and sets no Order, so the ranking itself is not worked out in this
        // class.
        Query = static () => new(AdminToolCommand.GetTopReport) { [AdminKey.Limit] = 500, [AdminKey.Skip] = 0 };
        Read = TopRow.Read;
        Pause = 10;
        (Loading, Total, Failure) = ("Report loading", static n => $"Report: {n}", "LỖI");
        Columns = [new(2, Player(static r => r.UserId)) { Heading = "adtool_player" }, new(1, Number(static r => r.Score)) { Heading = "adtool_reports" }];
    }
}

/// <summary>The hands that a player has played; each can be seen again.</summary>
public sealed class GetUserHandLogPopup : AdminList<PlayedHandRow>
{
    public GetUserHandLogPopup()
        : base("adtool_hands")
    {
        NeedsArguments = true;
        Query = () => About(new(AdminToolCommand.GetUserHandLog) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 100 });
        Read = PlayedHandRow.Read;
        // Opens the hand and not a player, as all rows belong to the same one. A row with an empty
        // id is ignored, because the replay is looked up by that id.
        Opens = static r =>
        {
            if (r.HandId.Length > 0)
            {
                SimulateRoomPopup.Open(r.HandId);
            }
        };
        Columns = [new(1, Text(static r => r.HandId)) { Heading = "report_hand" }, new(1, Date(static r => r.TsCreate, AdminTime.Second)) { Heading = "report_time" }];
    }
}
