using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Tests.Core;

public sealed class Door : Component
{
    public int Width { get; private set; }

    public object?[] Record { get; private set; } = [];

    public bool IsLocked { get; private set; }

    [RemoteCall(FromAnyone = true)]
    private void Open(int width, Player sender) => Width = sender.IsLocal ? Width : width;

    [RemoteCall]
    private void Lock() => IsLocked = true;

    [RemoteCall(FromAnyone = true)]
    private void Write(object?[] record, Player sender) => Record = [.. record, sender.ActorNumber];
}
