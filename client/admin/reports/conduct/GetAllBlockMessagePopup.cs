/*
 * Lists up to 200 chat lines that were held back, with their sender, the chat they were meant for
 * and the cause. The last argument of the popup gives the kind of block, which goes into the query
 * and also picks the caption.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Lines of the chat that only their sender got to see, of all players or of one.</summary>
public sealed class GetAllBlockMessagePopup : AdminList<BlockedLineRow>
{
    public GetAllBlockMessagePopup()
        : base("adtool_blocked_all")
    {
        (NeedsArguments, UserIdAt) = (true, 0);
        // Kind is read when the query is built, not in the constructor, so the arguments must be
        // there by then. With a player and a kind it reads index 1, with a kind alone index 0.
        Query = () => About(new(AdminToolCommand.GetAllBlockMessage) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 200, [AdminKey.BlockKind] = Kind });
        Read = BlockedLineRow.Read;
        Columns =
        [
            new(1.6, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(3, Text(static r => r.Message, lines: 2)) { Heading = "report_message" },
            new(2, Word(ChatOf), Word(static r => r.IsBadLanguage ? "report_bad_language" : r.IsMuted ? "report_ban_chat" : "report_selling"), Date(static r => r.TsCreate, AdminTime.Second)) { Heading = "report_time" },
        ];
    }

    /// <summary>
    /// Any kind but 1 and 2 keeps the general caption given to the base.
    /// </summary>
    protected override string Caption => Kind switch { 1 => "adtool_blocked_bad", 2 => "adtool_blocked_sell", _ => base.Caption };

    /// <summary>It stands last, behind the player if there is one.</summary>
    private int Kind => Argument<int>(Arguments.Length - 1);

    private static string ChatOf(BlockedLineRow row) => row.ChatType switch
    {
        ChatType.All => "report_chat_all",
        ChatType.Room => "report_chat_room",
        ChatType.UserId => "report_chat_private",
        var other => $"{other}",
    };
}
