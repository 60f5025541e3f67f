using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Tests.Core;

public sealed class Door : Component
{
    public int Width { get; private set; }

    public object?[] Record { get; private set; } = [];

    [RemoteCall]
    private void Open(int width) => Width = width;

    [RemoteCall]
    private void Write(object?[] record, Player sender) => Record = [.. record, sender.ActorNumber];
}
