namespace Velmora.Client;

/// <summary>The requests where there is room.</summary>
public sealed class RequestTabVer2Controller() : RequestList<FriendTabItemController>(72);
