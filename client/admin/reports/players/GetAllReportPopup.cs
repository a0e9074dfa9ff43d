/*
 * Lists up to 200 reports with the player reported, the kind and reason, and who reported it. A
 * player may be given as the first argument, but the popup does not demand one.
 */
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
        // The note is added in brackets only if there is one: reason "spam" with note "twice"
        // reads "spam (twice)", without a note just "spam".
        Columns =
        [
            new(1.7, Player(static r => r.UserId)) { Heading = "report_reported" },
            new(3.4, new TextCell<ReportRow>(static r => LocalizationManager.Written(KindOf(r)), "") { Look = "strong" }, Text(static r => r.Note.Length == 0 ? r.Reason : $"{r.Reason} ({r.Note})", lines: 3)) { Heading = "adtool_reason" },
            new(2.2, new NamesCell<ReportRow>(static r => [r.UserIdCreate]), Date(static r => r.TsCreate)) { Heading = "report_reported_by" },
        ];
    }

    /// <summary>
    /// A report type without a case here yields its own name or number, so its row still has a
    /// kind.
    /// </summary>
    private static string KindOf(ReportRow row) => row.ReportType switch
    {
        ReportType.Cheating => "report_cheating_btn",
        ReportType.Buying => "report_buying_btn",
        ReportType.Profanity => "report_profanity_btn",
        ReportType.Other => "report_other_btn",
        var other => $"{other}",
    };
}
