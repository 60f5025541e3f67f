using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>What an explosion leaves behind on each client: soot on the ground below, and a jolt of the view of a player nearby.</summary>
public sealed class Blast : Component
{
    /// <summary>Metres across.</summary>
    public float scorchSize = 3.4f;

    /// <summary>Metres beyond which no view is shaken.</summary>
    public float reach = 22;

    protected override void OnEnable()
    {
        base.OnEnable();
        var place = Transform.Position;
        if (World.Find<CameraController>() is { } view)
            view.Shake(1 - Vector3.Distance(view.Transform.Position, place) / reach);
        var mask = World.Content.LayerMask("Map");
        if (!Physics.RayCast(place + new Vector3(0, 0.3f, 0), -Vector3.UnitY, out var ground, 1.5f, mask))
            return;
        // On a ledge or a narrow thing the soot would hang in the air, so all four sides need ground.
        for (var i = 0; i < 4; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / 2);
            if (!Physics.RayCast(ground.Point + new Vector3(sin * scorchSize * 0.35f, 0.3f, cos * scorchSize * 0.35f), -Vector3.UnitY, out _, 0.45f, mask))
                return;
        }
        ManagerFX.Instance.scorches?.Add(ground.Point, ground.Normal, scorchSize, URandom.visual.Range(0, 360));
    }
}
