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
        Lines = () => [new(IsOnline ? "ONLINE: " : "TỔNG CỘNG: ", static a => $"{a.GetInt(AdminKey.Count)}") { Failed = "Lỗi" }];
    }

    private bool IsOnline => Argument<int>(0) == 0;
}
