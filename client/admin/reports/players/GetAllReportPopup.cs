using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What players have told of others, or of one.</summary>
public sealed class GetAllReportPopup : AdminList<ReportRow>
{
    public GetAllReportPopup()
        : base("adtool_reports")
    {
        UserIdAt = 0;
        Query = () => About(new(AdminToolCommand.GetAllReport) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 200 });
        Read = ReportRow.Read;
        (Total, Missing, Failure) = (static n => $"Total: {n}", "Total: FAIL", "Total: FAIL");
        Columns =
        [
            new(1.7, Player(static r => r.UserId)) { Heading = "report_reported" },
            new(3.4, Member(static r => r.ReportType, "Report Type: "), Text(static r => r.Reason, "Reason: "), Text(static r => r.Note, "Note: ")) { Heading = "adtool_reason" },
            new(2.2, new NameCell<ReportRow>(static r => r.UserIdCreate), Date(static r => r.TsCreate, AdminTime.Exact, "TsCreate: ")) { Heading = "report_reported_by" },
        ];
    }
}
