/*
 * Lists up to 100 hands of one player by id and time; opening a row hands its id to
 * SimulateRoomPopup.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The hands that a player has played; each can be seen again.</summary>
public sealed class GetUserHandLogPopup : AdminList<PlayedHandRow>
{
    public GetUserHandLogPopup()
        : base("adtool_hands")
    {
        NeedsArguments = true;
        Query = () => About(new(AdminToolCommand.GetUserHandLog) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 100 });
        Read = PlayedHandRow.Read;
        Opens = static r =>
        {
            // A row may come without an id; then there is nothing to replay and the press does
            // nothing.
            if (r.HandId.Length > 0)
            {
                SimulateRoomPopup.Open(r.HandId);
            }
        };
        Columns = [new(1, Text(static r => r.HandId)) { Heading = "report_hand" }, new(1, Date(static r => r.TsCreate, AdminTime.Second)) { Heading = "report_time" }];
    }
}
