/*
 * Ranks players by the number of their blocked lines, up to 500 of them. The first argument
 * selects the kind of block for both the query and the caption.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The players whose lines were held back most often.</summary>
public sealed class GetTopBlockMessagePopup : AdminList<TopRow>
{
    public GetTopBlockMessagePopup()
        : base("adtool_top_blocked_all")
    {
        (NeedsArguments, Pause) = (true, 1);
        Query = () => new(AdminToolCommand.GetTopBlockMessage) { [AdminKey.Limit] = 500, [AdminKey.Skip] = 0, [AdminKey.BlockKind] = badLanguageId };
        Read = TopRow.Read;
        Columns = [new(2, Player(static r => r.UserId)) { Heading = "adtool_player" }, new(1, Number(static r => r.Score)) { Heading = "adtool_blocked_all" }];
    }

    /// <summary>
    /// The same number goes out as BlockKind: 1 is headed as bad language, 2 as selling, and any
    /// other number gets the caption for all kinds.
    /// </summary>
    protected override string Caption => badLanguageId switch { 1 => "adtool_top_blocked_bad", 2 => "adtool_top_blocked_sell", _ => base.Caption };

    private int badLanguageId => Argument<int>(0);
}
