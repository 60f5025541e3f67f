using Sixfold.Game.Tests.Core;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Players;

/// <summary>
/// A server that waits longer before it replaces a silent master: on a busy machine whole games fall silent for a second or two.
/// Its players may also make walkers.
/// </summary>
public sealed class PatientServer : TestServer
{
    protected override RoomRules RoomRules => base.RoomRules with
    {
        LongestMasterSilence = TimeSpan.FromSeconds(4),
        MemberObjects = new Dictionary<string, int>(base.RoomRules.MemberObjects) { [PoolWorld.Walker] = 1 },
    };
}
