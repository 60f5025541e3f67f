namespace Sixfold.Engine;

/// <summary>A loaded scene: its root objects in order.</summary>
public sealed class Scene
{
    internal Scene(string name, int index) => (Name, Index) = (name, index);

    public string Name { get; }

    /// <summary>Its place in the list of scenes; -1 when it is not listed.</summary>
    public int Index { get; }

    public bool IsLoaded { get; internal set; } = true;

    internal List<SceneObject> RootList { get; } = [];

    internal void Add(SceneObject root, int at = int.MaxValue)
    {
        RootList.Insert(Math.Clamp(at, 0, RootList.Count), root);
        root.RootedIn = this;
    }

    internal void Remove(SceneObject root)
    {
        RootList.Remove(root);
        root.RootedIn = null;
    }
}
