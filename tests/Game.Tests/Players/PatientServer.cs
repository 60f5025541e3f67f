using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Players;

/// <summary>On a busy machine whole games fall silent for a second or two. Nobody loses his post as master for that.</summary>
public sealed class PatientServer : TestServer
{
    protected override RoomRules RoomRules => base.RoomRules with { LongestMasterSilence = TimeSpan.FromSeconds(4) };
}
