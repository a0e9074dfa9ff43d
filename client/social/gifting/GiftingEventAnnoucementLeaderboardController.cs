/*
 * Fills the season board with the players who gave most, asking for the first 50 places from the
 * top.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Who has given most this season.</summary>
public sealed class GiftingEventAnnoucementLeaderboardController() : SeasonBoard("object/gift.webp", "gifting_board_empty")
{
    private const int MostPlaces = 50;

    protected override int OwnScore => Me.UserGifting.GiftingPoint;
    protected override EventWindow Window => Data.GiftingEvent;

    protected override void Ask() => Api.GetGiftingPointLeaderboard(0, MostPlaces, answer =>
    {
        // The answer's data is read only on success; a refusal leaves the board untouched.
        if (answer.Result == 0)
        {
            // Each row carries a text and then a number. A missing list gives an empty board and a
            // missing own place NoRank, while the own score comes from the local player, not from
            // the answer.
            TakeBoard(
                [.. (answer.ScriptData!.GetObjects(GiftingKey.Gifts) ?? []).Select(static row => WireValue.Row(row, 2)).Select(static row => (WireValue.Of<string>(row[0]), WireValue.Int(row[1])))],
                (answer.ScriptData.GetInt(GiftingKey.OwnPlace, LeaderBoardManager.NoRank), OwnScore));
        }
    });
}
