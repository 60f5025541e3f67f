using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Core;

public sealed class Door : Component
{
    public int Width { get; private set; }

    [RemoteCall]
    private void Open(int width) => Width = width;
}
