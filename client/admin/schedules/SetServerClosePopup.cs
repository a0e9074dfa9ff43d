using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Closes the server at a set time, until somebody opens it again. Players are told how long that may take, which is only a guess.</summary>
public sealed class SetServerClosePopup : AdminForm
{
    public SetServerClosePopup()
        : base("adtool_server_close")
    {
        var close = Add(new TimeEntry("adtool_close_time")
        {
            Begins = static () => Data.TsClose,
            Rule = static time => time > 0 ? null : "adtool_error_positive",
        });
        var estimate = Add(new NumberEntry<int>("adtool_close_estimate")
        {
            Begins = static () => Data.EstimateMaintenanceTimeInSeconds is > 0 and var known ? known : DataCenter.UsualMaintenance,
            Empty = static () => DataCenter.UsualMaintenance,
            Rule = static seconds => seconds > 0 ? null : "adtool_error_positive",
        });
        var isUnderMaintenance = Add(new SwitchEntry("adtool_under_maintenance") { Begins = static () => true });
        var isShutDown = Add(new SwitchEntry("adtool_shut_down"));
        (HasClear, Ends) = (true, FormEnd.Answered);
        Call = () =>
        {
            var (tsClose, seconds) = (close.Value, estimate.Value);
            return new(AdminToolCommand.SetServerClose)
            {
                [AdminKey.Values] = new object?[] { tsClose, seconds },
                Asks = true,
                Success = SetEventPopup.Done,
                Failure = SetEventPopup.NotDone,
                Done = () => MaintenanceNotice.Change(isUnderMaintenance.Value, isShutDown.Value, seconds, tsClose),
            };
        };
    }
}
