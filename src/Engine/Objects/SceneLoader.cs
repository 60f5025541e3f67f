namespace Sixfold.Engine;

/// <summary>Brings scenes in and out, one after the other, at the start of a frame.</summary>
internal sealed class SceneLoader(World world)
{
    private readonly Queue<SceneLoading> waiting = new();

    public SceneLoading Load(string name, bool isAdditive)
    {
        if (!world.Content.HasScene(name))
            throw new ArgumentException($"There is no scene \"{name}\".", nameof(name));
        var loading = new SceneLoading(name, isAdditive);
        waiting.Enqueue(loading);
        return loading;
    }

    public void Step()
    {
        if (!waiting.TryPeek(out var loading))
            return;
        loading.Preparation ??= world.Content.PrepareScene(loading.Name);
        if (world.Options.LoadsInBackground && !loading.Preparation.IsCompleted)
        {
            loading.Progress = Math.Min(0.85f, loading.Progress + 0.05f);
            return;
        }
        loading.Preparation.Wait();
        loading.Progress = 0.9f;
        if (!loading.AllowActivation)
            return;
        waiting.Dequeue();
        Enter(loading);
        loading.Progress = 1;
        loading.IsDone = true;
    }

    private void Enter(SceneLoading loading)
    {
        List<SceneObject> roots;
        try
        {
            roots = world.Content.BuildScene(loading.Name);
        }
        catch (ContentException error)
        {
            // The running scene stays: a broken file must not leave an empty game.
            Log.Error(error.Message);
            return;
        }
        if (!loading.IsAdditive)
            foreach (var old in world.SceneList.ToArray())
                Unload(old);
        var scene = new Scene(loading.Name, world.Content.SceneNames.IndexOf(loading.Name));
        loading.Scene = scene;
        world.SceneList.Add(scene);
        foreach (var root in roots)
        {
            Enliven(root);
            scene.RootList.Add(root);
        }
        // It stays so: what this scene makes later must not go down with an older one beside it.
        world.SceneForNewObjects = scene;
        world.Lifecycle.Activate(roots.ToArray());
    }

    public void Unload(Scene scene)
    {
        if (!world.SceneList.Remove(scene))
            return;
        foreach (var root in scene.RootList.ToArray())
            root.Destroy();
        scene.RootList.Clear();
        scene.IsLoaded = false;
        world.Lifecycle.RunDestruction(float.NegativeInfinity);
        if (world.SceneForNewObjects == scene)
            world.SceneForNewObjects = world.ActiveScene;
    }

    internal static void Enliven(SceneObject root)
    {
        root.IsTemplate = false;
        foreach (var child in root.Transform.ChildList)
            Enliven(child.Owner);
    }
}
