using Sixfold.Online.Rooms;

namespace Sixfold.Server.Tests;

/// <summary>Its rooms are no matches, and may have any properties.</summary>
public sealed class PlainServer : TestServer
{
    protected override RoomRules RoomRules => StrictRules with { Match = null };
}
