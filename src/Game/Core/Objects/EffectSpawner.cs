using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Shows effects that end by themselves: muzzle flashes, impacts, explosions.</summary>
public static class EffectSpawner
{
    /// <param name="template">Null shows nothing.</param>
    /// <param name="position">In the world.</param>
    /// <param name="rotation">In the world.</param>
    /// <param name="seconds">Game time until it is taken away.</param>
    /// <param name="parent">What it moves with.</param>
    public static SceneObject? Play(SceneObject? template, Vector3 position, Quaternion rotation, float seconds = 3, Transform? parent = null)
    {
        if (!template.Exists())
            return null;
        var effect = ObjectPool.Take(template, position, rotation, parent);
        ObjectPool.Return(effect, seconds);
        return effect;
    }
}
