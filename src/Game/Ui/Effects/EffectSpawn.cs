using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>An effect that may show where something happens.</summary>
public sealed class EffectSpawn
{
    public SceneObject? template;

    /// <summary>0 to 1.</summary>
    public float probability = 1;

    /// <summary>Turns it about the normal by chance, so that no two look alike.</summary>
    public bool randomSpin;

    /// <summary>Seconds.</summary>
    public float lifespan = 3;

    /// <returns>Null when it doesn't show this time.</returns>
    public SceneObject? Spawn(Vector3 position, Vector3 normal, Vector3 normalizedGravity)
    {
        if (URandom.visual.value > probability)
            return null;
        var up = MathF.Abs(Vector3.Dot(normal, normalizedGravity)) > 0.99f ? Vector3.UnitX : -normalizedGravity;
        var rotation = Angles.LookRotation(normal, up);
        if (randomSpin)
            rotation = Quaternion.Normalize(rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, URandom.visual.Range(0, MathF.Tau)));
        return EffectSpawner.Play(template, position, rotation, lifespan);
    }
}
