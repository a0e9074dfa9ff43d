/*
 * Lists up to 50 messages that players sent as feedback, each with its sender, kind, date and
 * text. The query has no part that depends on arguments.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What players have written to those who make the game.</summary>
public sealed class GetFeedbackPopup : AdminList<FeedbackRow>
{
    public GetFeedbackPopup()
        : base("adtool_feedback")
    {
        Query = static () => new(AdminToolCommand.GetFeedback) { [AdminKey.Limit] = 50, [AdminKey.Skip] = 0 };
        Read = FeedbackRow.Read;
        Pause = 10;
        // Type 0 is shown as a fault, and every other type as an idea.
        Columns =
        [
            new(1.6, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(2.3, Word(static r => r.FeedbackType == 0 ? "report_fault" : "report_idea"), Date(static r => r.TsCreate)) { Heading = "report_kind" },
            new(4, Text(static r => r.Message, lines: 3)) { Heading = "report_message" },
        ];
    }
}
