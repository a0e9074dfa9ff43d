global using static Velmora.Client.Here;

namespace Velmora.Client;

/// <summary>What every screen speaks of, by short names: the player, all that the server has told, the tables, and the connection.</summary>
internal static class Here
{
    public static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;
    public static DataCenter Data => GameManager.instance.dataCenter;
    public static ConfigGame Config => IngameManager.instance.configGame;
    public static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;
}
