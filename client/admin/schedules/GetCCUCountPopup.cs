using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>How many players are online (0), or how many there are (any other number).</summary>
public sealed class GetCCUCountPopup : AdminText
{
    public GetCCUCountPopup()
        : base("adtool_count")
    {
        NeedsArguments = true;
        Query = () => new(IsOnline ? AdminToolCommand.GetCCUCount : AdminToolCommand.GetPlayerCount);
        Pause = 3;
        Lines = () => [new(IsOnline ? "adtool_ccu_count" : "adtool_player_count", static a => AdminLines.Of(a.GetInt(AdminKey.Count))) { Failed = "adtool_failed" }];
    }

    private bool IsOnline => Argument<int>(0) == 0;
}
