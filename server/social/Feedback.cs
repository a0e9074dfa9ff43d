/*
 * Takes feedback over an open web route, stores it in a table of its own and lets staff read it,
 * newest first. Keep checks the text and type, then the two hourly quotas, and then writes the row
 * through KeepFeedback. A refusal is thrown as a WebException before anything is stored. The rows
 * of a player are deleted when the account goes.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What players write to those who make the game. Who can't log in may write too.</summary>
internal sealed class Feedback(GameServer server) : Feature(server)
{
    public static readonly Schema Tables = new(
        "feedback",
        """
        -- account is empty for who was not logged in; ts is by the server's clock.
        CREATE TABLE feedback(
            id INTEGER PRIMARY KEY,
            account TEXT NOT NULL,
            message TEXT NOT NULL,
            type INTEGER NOT NULL,
            version TEXT NOT NULL,
            ts INTEGER NOT NULL
        );
        """,
        "CREATE INDEX feedback_time ON feedback(ts)",
        "CREATE INDEX feedback_account ON feedback(account)");

    private const int MostRows = 200;
    private const int MostOfPlayer = 5;
    private const int MostOfAddress = 20;
    private static readonly TimeSpan Hour = TimeSpan.FromHours(1);

    /// <summary>
    /// Both quotas live in memory beside the table, so they count attempts that got through the
    /// checks and not stored rows.
    /// </summary>
    private readonly Quota ofPlayer = new(server.Time, MostOfPlayer, Hour);
    private readonly Quota ofAddress = new(server.Time, MostOfAddress, Hour);

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<WebRoute> Routes => [new("SendFeedback", Keep, WebAccess.Anyone) { IsOpen = true }];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.GetFeedback, static r => r.AnswerRows(
            MostRows,
            "SELECT account, message, type, ts FROM feedback ORDER BY ts DESC, id DESC",
            static r => new FeedbackRow(r.GetString(0), r.GetString(1), r.GetInt32(2), r.GetInt64(3)).Wire)),
    ];

    public override void OnGone(Account account) => Server.Store.Write("DELETE FROM feedback WHERE account=?1", account.Id);

    private JsonNode? Keep(WebCall call)
    {
        // Trimmed before the length is checked, so a message of nothing but spaces counts as
        // empty.
        string message = call.Text("Message").Trim();
        // NumberStyles.None allows digits alone: "3" passes, while "-3" and " 3" are refused, so a
        // stored type is never negative.
        if (message.Length is 0 or > Constance.MAX_LENGTH_FEEDBACK || !int.TryParse(call.Text("FeedbackType"), NumberStyles.None, CultureInfo.InvariantCulture, out int type))
        {
            throw new WebException(1, "FeedbackInvalid");
        }

        var player = call.Arguments.Length > 0 ? call.Player : null;
        string place = Quota.PlaceOf(call.Address);
        // Without a player both quotas are keyed by the place, so the smaller one decides: 5 an
        // hour instead of 20. Players who are logged in have 5 each but share the 20 of their
        // place. Invalid messages were refused above and use up nothing.
        if (!Quota.TryUse((ofPlayer, player?.Id ?? place), (ofAddress, place)))
        {
            throw new WebException(2, WebError.TooMany);
        }

        string version = call.Text("Version");
        // A long version is cut to 20 characters rather than refused; Math.Min keeps the range
        // valid for shorter ones.
        KeepFeedback(player, message, type, version[..Math.Min(version.Length, 20)], Server.Clock.Now);
        return null;
    }

    /// <summary>
    /// The time comes from the caller, and a null account is stored as empty text because the
    /// column allows no NULL.
    /// </summary>
    internal void KeepFeedback(Account? account, string message, int type, string version, long ts) => Server.Store.Write(
        "INSERT INTO feedback(account, message, type, version, ts) VALUES(?1, ?2, ?3, ?4, ?5)", account?.Id ?? "", message, type, version, ts);
}
