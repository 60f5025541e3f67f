using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Puts copies of templates, of parts of them and of living objects into the game.</summary>
public static class Copying
{
    /// <summary>
    /// A living copy below a parent as its last child, or in the scene that came last. Its creation and enable hooks run before the
    /// call returns. Copying a component copies its object and answers with the copy's component. Below something destroyed
    /// the copy lives until the end of the frame.
    /// </summary>
    public static T Copy<T>(this T template, Transform? parent = null) where T : EngineObject => Place(template, parent, null, null, isActive: null);

    public static T Copy<T>(this T template, Vector3 position, Quaternion rotation, Transform? parent = null) where T : EngineObject =>
        Place(template, parent, position, rotation, isActive: null);

    /// <summary>As <see cref="Copy{T}(T, Transform?)"/>, but inactive: no hook runs until it is activated.</summary>
    public static T CopyInactive<T>(this T template, Transform? parent = null) where T : EngineObject => Place(template, parent, null, null, isActive: false);

    public static T CopyInactive<T>(this T template, Vector3 position, Quaternion rotation, Transform? parent = null) where T : EngineObject =>
        Place(template, parent, position, rotation, isActive: false);

    private static T Place<T>(T template, Transform? parent, Vector3? position, Quaternion? rotation, bool? isActive) where T : EngineObject
    {
        var source = template switch
        {
            SceneObject whole => whole,
            Component component when component.Owner.ComponentList.Contains(component) => component.Owner,
            Component gone => throw new ArgumentException($"{gone} was taken off it.", nameof(template)),
            _ => throw new ArgumentException($"A {typeof(T).Name} is shared, not copied.", nameof(template)),
        };
        var copy = Copier.Copy(source);
        // Hooks may add and remove components, so the twin is looked up before they run.
        var twin = template is Component original ? copy.ComponentList[source.ComponentList.IndexOf(original)] : (EngineObject)copy;
        if (isActive is { } wanted)
            copy.SetActive(wanted);
        var world = copy.World;
        var isTemplate = parent is { Owner.IsTemplate: true };
        if (!isTemplate)
            SceneLoader.Enliven(copy);
        if (parent is null)
            world.SceneForNewObjects.Add(copy);
        else
            parent.Adopt(copy.Transform);
        if (position is not null)
            copy.Transform.SetPlace(position.Value, rotation!.Value);
        else
            copy.Transform.Touch();
        parent?.OnChildrenChanged();
        if (!isTemplate)
            world.Lifecycle.Activate(copy);
        if (parent is { IsDestroyed: true })
            copy.Destroy();
        return (T)twin;
    }
}
