using System.Globalization;
using System.Numerics;
using System.Reflection;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

public static class SceneObjectUtils
{
    /// <summary>A copy whose place below the parent has the numbers that the original's has in the world.</summary>
    public static SceneObject CreateSceneObject(SceneObject source, Transform? parent = null)
    {
        var copy = source.Copy();
        var position = copy.Transform.Position;
        if (parent is not null)
            copy.Transform.SetParent(parent);
        copy.Transform.LocalPosition = position;
        return copy;
    }

    public static T? CopyComponent<T>(T original, SceneObject destination) where T : Component => CopyComponent((Component)original, destination) as T;

    /// <summary>Adds a component of the same class with the same public fields.</summary>
    public static Component CopyComponent(Component? original, SceneObject destination)
    {
        if (!original.Exists())
            throw new ArgumentNullException(nameof(original), "Original object is null");
        var copy = destination.Add(original.GetType());
        foreach (var field in original.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
            if (!field.IsInitOnly)
                field.SetValue(copy, field.GetValue(original));
        return copy;
    }

    /// <summary>Puts a container around the object, which stays where it is, and then moves both.</summary>
    /// <returns>The container.</returns>
    public static SceneObject IncapsulateSceneObject(SceneObject obj, Vector3 deltaPos, Vector3 deltaContPos)
    {
        var container = new SceneObject(obj.Name + " container", obj.Transform.Parent);
        container.Transform.LocalPosition = obj.Transform.LocalPosition + deltaPos;
        obj.Transform.SetParent(container.Transform, keepWorldPlace: false);
        obj.Transform.LocalPosition = -deltaPos;
        container.Transform.LocalPosition += deltaContPos;
        return container;
    }

    /// <summary>Puts the first child in the object's place and destroys the object.</summary>
    public static SceneObject DecapsulateSceneObject(SceneObject obj)
    {
        var child = obj.Transform.GetChild(0);
        child.SetParent(obj.Transform.Parent, keepWorldPlace: false);
        child.LocalPosition = obj.Transform.LocalPosition;
        obj.Destroy();
        return child.Owner;
    }

    /// <summary>The object itself and then all below it, depth first.</summary>
    public static void DoWithAllChilds(SceneObject parent, Action<SceneObject> processMethod)
    {
        processMethod(parent);
        foreach (var child in parent.Transform.Children)
            DoWithAllChilds(child.Owner, processMethod);
    }

    public static List<SceneObject> GetAllChildren(SceneObject root) => [.. root.Transform.Children.Select(c => c.Owner)];

    /// <summary>From direct children, as one reads: top to bottom, then left to right.</summary>
    public static List<T> GetChildsOfType<T>(SceneObject parent) where T : Component =>
        [.. ChildrenWith<T>(parent).OrderByDescending(c => c.Transform.Position.Y).ThenBy(c => c.Transform.Position.X)];

    /// <summary>From direct children named like "Slot_3", in the order of their numbers.</summary>
    public static List<T> GetChildsOfTypeById<T>(SceneObject parent) where T : Component =>
        [.. ChildrenWith<T>(parent).Where(c => c.Owner.Name.Contains('_')).OrderBy(c => int.Parse(c.Owner.Name.Split('_')[^1], CultureInfo.InvariantCulture))];

    public static SceneObject? SafeGetSceneObject(this Component? component) => component.Exists() ? component.Owner : null;

    public static void SafeSetActive(this SceneObject? obj, bool enabled)
    {
        if (obj.Exists())
            obj.SetActive(enabled);
    }

    private static IEnumerable<T> ChildrenWith<T>(SceneObject parent) where T : Component =>
        parent.Transform.Children.Select(c => c.Get<T>()).OfType<T>();
}
