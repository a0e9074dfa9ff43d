using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The chest on the main screen that opens for a video.</summary>
public sealed class MainScreenButtonRewardAdsController : GameButton
{
    /// <summary>A video runs for it: it stays until that has ended.</summary>
    public bool isOpening { get; private set; }

    protected override Type StyleKeyOverride => typeof(GameButton);
}
