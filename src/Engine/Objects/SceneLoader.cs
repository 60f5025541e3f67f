namespace Sixfold.Engine;

/// <summary>Brings scenes in and out, one after the other, at the start of a frame.</summary>
internal sealed class SceneLoader(World world)
{
    private readonly List<Waiting> waiting = [];

    public SceneLoading Load(string name, bool isAdditive)
    {
        var known = world.Content.FindScene(name) ?? throw new ArgumentException($"There is no scene \"{name}\".", nameof(name));
        // Asked for again before it came, it comes once.
        if (!isAdditive && waiting is [.., { Loading: { IsAdditive: false, AllowActivation: true } last }] && last.Name == known)
            return last;
        var loading = new SceneLoading(known, isAdditive, world.Content.ReadSceneAhead(known));
        var entry = new Waiting(loading);
        loading.AllowanceChanged = () => entry.Hold(!loading.AllowActivation);
        waiting.Add(entry);
        return loading;
    }

    public void Step()
    {
        for (var i = 0; i < waiting.Count; i++)
        {
            if (waiting[i].Loading is not { } loading)
            {
                if (!waiting[i].Preparation.IsCompleted)
                    continue;
                world.Content.Forget(waiting[i].Preparation);
                waiting.RemoveAt(i--);
                continue;
            }
            // A scene that is held back lets others pass, since the code that holds it may be gone with the next scene.
            var isHeld = waiting[i].Hold(!loading.AllowActivation);
            var isReady = loading.Preparation.IsCompleted;
            loading.Progress = isReady ? 0.9f : Math.Min(0.85f, loading.Progress + 0.05f);
            if (isHeld)
                continue;
            // A scene in place of all others is promised for this frame, so that one is waited for.
            if (!isReady && loading.IsAdditive)
                return;
            loading.Preparation.Work.Wait();
            waiting.RemoveAt(i);
            Enter(loading);
            loading.Progress = 1;
            loading.IsDone = true;
            return;
        }
    }

    private void Enter(SceneLoading loading)
    {
        List<SceneObject> roots;
        try
        {
            roots = world.Content.BuildScene(loading.Name, loading.Preparation);
        }
        catch (Exception error)
        {
            // The running scene stays: a broken file must not leave an empty game.
            if (error is ContentException)
                Log.Error(error.Message);
            else
                Log.Exception(error, $"scene {loading.Name}");
            return;
        }
        if (!loading.IsAdditive)
            foreach (var old in world.SceneList.ToArray())
                Unload(old);
        var scene = new Scene(loading.Name, world.Content.SceneNames.IndexOf(loading.Name));
        loading.Scene = scene;
        world.SceneList.Add(scene);
        Move(world.Nowhere, scene);
        foreach (var root in roots)
        {
            Enliven(root);
            scene.Add(root);
        }
        // It stays so: what this scene makes later must not go down with an older one beside it.
        world.SceneForNewObjects = scene;
        world.Lifecycle.Activate(roots.ToArray());
    }

    public void Unload(Scene scene)
    {
        if (!world.SceneList.Remove(scene))
            return;
        scene.IsLoaded = false;
        // What the last hooks of the only scene make belongs to that scene, and ends with it in the next round.
        world.SceneForNewObjects = world.SceneList.Count > 0 ? world.ActiveScene : scene;
        for (var round = 0; round < 5 && scene.RootList.Count > 0; round++)
        {
            var before = world.Lifecycle.DyingCount;
            foreach (var root in scene.RootList.ToArray())
                root.Destroy();
            world.Lifecycle.RunLastHooks(before);
        }
        // Hooks that never stop making more leave the rest to the next scene.
        Move(scene, world.Nowhere);
        world.SceneForNewObjects = world.ActiveScene;
    }

    private static void Move(Scene from, Scene to)
    {
        foreach (var root in from.RootList.ToArray())
        {
            from.Remove(root);
            to.Add(root);
        }
    }

    internal static void Enliven(SceneObject root)
    {
        root.IsTemplate = false;
        foreach (var child in root.Transform.ChildList)
            Enliven(child.Owner);
    }

    /// <summary>
    /// Keeps no reference to a scene that is held back: once the code that holds it has forgotten it, it can never be entered.
    /// </summary>
    private sealed class Waiting(SceneLoading loading)
    {
        private readonly WeakReference<SceneLoading> reference = new(loading);
        private SceneLoading? kept = loading;

        public ReadingAhead Preparation { get; } = loading.Preparation;

        /// <summary>Null when it was given up.</summary>
        public SceneLoading? Loading => reference.TryGetTarget(out var known) ? known : null;

        public bool Hold(bool isHeld)
        {
            kept = isHeld ? null : Loading;
            return isHeld;
        }
    }
}
