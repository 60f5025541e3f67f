using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>A streak of light that flies from a muzzle to where the bullet ended.</summary>
public sealed class Tracer : Component
{
    /// <summary>Metres a second: fast, but the eye can follow.</summary>
    public float speed = 260;

    /// <summary>Metres; a nearer hit shows none.</summary>
    public float leastWay = 3;

    private Vector3 end;

    public static void Show(SceneObject? template, Vector3 from, Vector3 to)
    {
        if (template?.Get<Tracer>() is not { } kind || Vector3.Distance(from, to) < kind.leastWay)
            return;
        var made = ObjectPool.Take(template, from, Angles.LookRotation(to - from, Vector3.UnitY));
        made.Get<Tracer>()!.end = to;
        made.Get<Trail>()?.Clear();
    }

    protected override void OnFrame()
    {
        var left = end - Transform.Position;
        var step = speed * Time.Delta;
        if (left.Length() <= step)
            ObjectPool.Return(Owner);
        else
            Transform.Position += Vector3.Normalize(left) * step;
    }
}
