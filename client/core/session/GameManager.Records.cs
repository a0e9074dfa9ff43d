/*
 * Creates the network, configuration and cache records together with the manager, which keeps the
 * same instances throughout its life.
 */
namespace Velmora.Client;

public sealed partial class GameManager
{
    public PhotonNetworkAPI photonNetworkAPI { get; } = new();
    public ServerConfig serverConfig { get; } = new();
    public AssetPackages assetPackages { get; } = new();
    public DataCenter dataCenter { get; } = new();
    public GameCache gameCache { get; } = new();
}
