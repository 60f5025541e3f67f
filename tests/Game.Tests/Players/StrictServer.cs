using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Players;

/// <summary>As patient as <see cref="PatientServer"/>, and matches last as long as between people.</summary>
public sealed class StrictServer : TestServer
{
    protected override RoomRules RoomRules => StrictRules with { LongestMasterSilence = TimeSpan.FromSeconds(4) };
}
