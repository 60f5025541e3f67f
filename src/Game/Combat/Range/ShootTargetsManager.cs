/*
 * Keeps a row of pooled targets moving along X between two points. The first frame fills the
 * track; later frames shift everything below the lair, return the oldest target once it is past
 * the end and add one at the start when there is room. The queue keeps the order of entry, so its
 * front is the target farthest along.
 */
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Lets targets ride past on three lanes without end, towards +X.</summary>
public sealed class ShootTargetsManager : Component
{
    /// <summary>Targets enter here.</summary>
    public SceneObject? startPosition;

    /// <summary>Beyond it they leave.</summary>
    public SceneObject? endPosition;

    /// <summary>The lanes, by their z.</summary>
    public SceneObject? firstLine, secondLine, thirdLine;

    /// <summary>What the targets hang below.</summary>
    public SceneObject? targetsLair;

    public List<SceneObject> targetsPrefabs = [];

    /// <summary>How many gaps there are between the targets of a full track.</summary>
    public float accuracy = 10;

    /// <summary>Metres a second.</summary>
    public float speedMove = 1;

    private readonly Queue<SceneObject> targets = new();
    private SceneObject? lastTarget;
    private float step;

    protected override void OnFirstFrame()
    {
        if (startPosition is null || endPosition is null)
            return;
        var end = endPosition.Transform.Position;
        var length = MathF.Abs(end.X - startPosition.Transform.Position.X);
        step = length / accuracy;
        var count = (int)(length / step);
        // Filled from the end backwards, so that the first one queued is the first to leave. With
        // 20 metres and an accuracy of 10, step is 2 and the last target stands 2 metres after the
        // start.
        for (var i = 0; i < count; i++)
            Add(end with { X = end.X - i * step });
    }

    protected override void OnFrame()
    {
        if (startPosition is null || endPosition is null || targetsLair is null || lastTarget is null)
            return;
        foreach (var target in targetsLair.Transform.Children)
            target.Position += new Vector3(speedMove * Time.Delta, 0, 0);
        if (targets.TryPeek(out var oldest) && oldest.Transform.Position.X > endPosition.Transform.Position.X)
            ObjectPool.Return(targets.Dequeue());
        var start = startPosition.Transform.Position;
        // Measured from the newest target, which keeps neighbours about one step apart at any
        // speed.
        if (lastTarget.Transform.Position.X - start.X > step)
            Add(start);
    }

    private void Add(Vector3 place)
    {
        // Without prefabs lastTarget stays null, and OnFrame then does nothing.
        if (targetsPrefabs.Count == 0 || targetsLair is null)
            return;
        var lane = URandom.gameplay.Range(0, 3) switch { 0 => firstLine, 1 => secondLine, _ => thirdLine };
        lastTarget = ObjectPool.Take(targetsPrefabs[URandom.gameplay.Range(0, targetsPrefabs.Count)], Vector3.Zero, Quaternion.Identity, targetsLair.Transform);
        // A lane that isn't set leaves the target at the z of the given place.
        lastTarget.Transform.Position = place with { Z = lane?.Transform.Position.Z ?? place.Z };
        targets.Enqueue(lastTarget);
    }
}
