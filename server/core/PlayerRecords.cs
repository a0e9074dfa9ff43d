namespace Velmora.Server;

/// <summary>
/// The kinds of records that travel with every login. Each stands with its feature, in a part of this class beside the record's type
/// and the parts that the client is told. All times are by the server's clock.
/// </summary>
public static partial class PlayerRecords;
