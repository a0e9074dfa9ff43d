namespace Velmora.Client;

/// <summary>The requests in a narrow panel.</summary>
public sealed class RequestTabController() : RequestList<RequestTabItemController>(56);
