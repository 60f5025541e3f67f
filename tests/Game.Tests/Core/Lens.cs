using System.Numerics;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Core;

public sealed class Lens : StateBehavior
{
    public float zoom;
    public Vector3 offset;
}
