using System.Numerics;
using System.Runtime.CompilerServices;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// Uses objects again that come and go all the time, such as tracers, impacts and casings. They belong to this client alone;
/// what rooms share comes from <see cref="PhotonPool"/>.
/// </summary>
public sealed class ObjectPool : WorldModule
{
    // Both tables keep nothing alive: an object that is destroyed with its scene, without being returned, loses its entry.
    private readonly ConditionalWeakTable<SceneObject, Stack<SceneObject>> waiting = [];
    private readonly ConditionalWeakTable<SceneObject, Use> uses = [];

    /// <summary>An active copy of the template. A used one runs its enable hooks again, not its creation.</summary>
    public static SceneObject Take(SceneObject template, Vector3 position, Quaternion rotation, Transform? parent = null) =>
        World.Current.Module<ObjectPool>().TakeOne(template, position, rotation, parent);

    /// <summary>
    /// Deactivates the object until it is taken again. One that no pool made is destroyed. What hangs below something else has to
    /// come back before that is destroyed, as it goes down with it: in OnDestroy it is too late.
    /// </summary>
    public static void Return(SceneObject thing)
    {
        if (thing.Exists())
            thing.World.Module<ObjectPool>().ReturnOne(thing);
    }

    /// <summary>Returns it after so many seconds of game time, unless that use of it has ended before.</summary>
    public static void Return(SceneObject thing, float seconds)
    {
        var uses = World.Current.Module<ObjectPool>().uses;
        if (!uses.TryGetValue(thing, out var use) || use.Template is null)
            return;
        var time = use.Times;
        Scheduler.After(seconds, () =>
        {
            if (use.Times == time)
                Return(thing);
        });
    }

    private SceneObject TakeOne(SceneObject template, Vector3 position, Quaternion rotation, Transform? parent)
    {
        SceneObject? thing = null;
        if (waiting.TryGetValue(template, out var stack))
            while (thing is null && stack.TryPop(out var candidate))
                thing = candidate.Exists() ? candidate : null;
        if (thing is null)
        {
            thing = template.Copy(position, rotation, parent);
        }
        else
        {
            thing.Transform.SetParent(parent, keepWorldPlace: false);
            thing.Transform.LocalScale = template.Transform.LocalScale;
            thing.Transform.SetPlace(position, rotation);
            thing.SetActive(true);
        }
        if (!uses.TryGetValue(thing, out var use))
            uses.Add(thing, use = new Use());
        use.Template = template;
        use.Times++;
        return thing;
    }

    private void ReturnOne(SceneObject thing)
    {
        if (!uses.TryGetValue(thing, out var use))
        {
            thing.Destroy();
            return;
        }
        if (use.Template is not { } template)
            return;
        use.Template = null;
        thing.SetActive(false);
        // Take it off its parent, so that it isn't destroyed with that.
        thing.Transform.SetParent(null);
        waiting.GetOrCreateValue(template).Push(thing);
    }

    private sealed class Use
    {
        /// <summary>Null while the object waits, since the template may go with its screen.</summary>
        public SceneObject? Template { get; set; }

        /// <summary>How often it was taken.</summary>
        public int Times { get; set; }
    }
}
