namespace Sixfold.Engine;

public static class Destruction
{
    /// <summary>
    /// Takes an object with all below it, or one component, out of the game. It is gone for every search and the layout
    /// at once; its last hooks run at the end of the frame. Doing it twice is harmless.
    /// </summary>
    public static void Destroy(this EngineObject? thing)
    {
        switch (thing)
        {
            case null or { IsDestroyed: true }:
                return;
            case Transform transform:
                transform.Owner.Destroy();
                return;
            case SceneObject sceneObject:
                sceneObject.Transform.LeaveParent();
                sceneObject.World.Lifecycle.Bury(sceneObject);
                return;
            case Component component:
                component.Owner.ComponentList.Remove(component);
                component.World.Lifecycle.Bury(component);
                return;
            case Asset asset:
                World.Current.Content.Unload(asset);
                return;
        }
    }

    /// <summary>Destroys after so many seconds of game time.</summary>
    public static void Destroy(this EngineObject? thing, float seconds)
    {
        if (!thing.Exists())
            return;
        var world = World.Current;
        world.Lifecycle.DestroyLater(thing, world.Clock.Now + seconds);
    }

    /// <summary>Destroys and runs the last hooks of this thing before the call returns.</summary>
    public static void DestroyNow(this EngineObject? thing)
    {
        if (!thing.Exists())
            return;
        var lifecycle = World.Current.Lifecycle;
        var before = lifecycle.DyingCount;
        thing.Destroy();
        lifecycle.RunLastHooks(before);
    }
}
