namespace Sixfold.Online.Rooms;

/// <summary>What a connect to the rooms needs.</summary>
/// <param name="Servers">All servers that the player may use; usually one.</param>
/// <param name="AppVersion">Only clients of the same version meet.</param>
/// <param name="Region">
/// Blank for the server that answers first. Otherwise a name looked up in <paramref name="Servers"/>, never an address.
/// </param>
public sealed record RoomConnection(IReadOnlyList<ServerAddress> Servers, Credentials Credentials, string AppVersion, string Region = "");
