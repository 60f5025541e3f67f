using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Core;

public sealed class RoomListener : DIPhotonBehaviour
{
    public bool HasJoined { get; private set; }

    public override void OnJoinedRoom() => HasJoined = true;
}
