using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Keeps the <see cref="WorldPicture"/> beside it above the name over a character's head.</summary>
public sealed class AboveName : PoolableBehaviour
{
    /// <summary>
    /// Metres higher for each metre of distance to the viewer, since the name has the same size on the screen at any distance.
    /// </summary>
    private const float RoomForName = 0.065f;

    private WorldPicture? picture;
    private float height;

    public override void PoolStart()
    {
        base.PoolStart();
        if (picture is null)
            (picture, height) = (Get<WorldPicture>(), Transform.LocalPosition.Y);
    }

    protected override void PoolLateUpdate()
    {
        if (picture is { color.A: > 0 } && Camera.Main is { } eye)
            Transform.LocalPosition = Transform.LocalPosition with { Y = height + RoomForName * Vector3.Distance(eye.Transform.Position, Transform.Position) };
    }
}
