using System.Diagnostics.CodeAnalysis;

namespace Sixfold.Engine;

/// <summary>
/// A thing in a scene: a name, a place among others and components that do its work. A template is the same thing in no
/// scene: it runs no hooks and serves to be copied.
/// </summary>
public sealed class SceneObject : EngineObject
{
    private bool isActive = true;

    /// <summary>Makes an active object in the scene that came last, or below a parent. Below a template it is part of that.</summary>
    public SceneObject(string name = "Object", Transform? parent = null)
        : this(World.Current, name, isTemplate: parent is { Owner.IsTemplate: true }, isRect: parent is RectTransform)
    {
        if (parent is null)
            World.SceneForNewObjects.Add(this);
        else
            Transform.SetParent(parent, keepWorldPlace: false);
    }

    internal SceneObject(World world, string name, bool isTemplate, bool isRect)
    {
        World = world;
        Name = name;
        IsTemplate = isTemplate;
        Transform = isRect ? new RectTransform() : new Transform();
        Transform.Owner = this;
        ComponentList.Add(Transform);
    }

    /// <summary>A rectangle without a parent: the ground of a canvas.</summary>
    internal static SceneObject MakeRect(string name)
    {
        var made = new SceneObject(World.Current, name, isTemplate: false, isRect: true);
        made.World.SceneForNewObjects.Add(made);
        return made;
    }

    public string Name { get; set; }

    public World World { get; }

    public Transform Transform { get; }

    /// <summary>
    /// 0 to 30; cameras, lights and rays choose by it. 31 is what a <see cref="ModelView"/> shows. That of this object alone: see
    /// <see cref="MoveToLayer"/>.
    /// </summary>
    public int Layer { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>True for objects that live in no scene and only serve to be copied.</summary>
    public bool IsTemplate { get; internal set; }

    /// <summary>The object's own flag; <see cref="IsActiveInHierarchy"/> asks those above too.</summary>
    public bool IsActive => isActive;

    public bool IsActiveInHierarchy
    {
        get
        {
            if (IsTemplate || IsDestroyed)
                return false;
            for (var at = this; at is not null; at = at.Transform.Parent?.Owner)
                if (!at.isActive)
                    return false;
            return true;
        }
    }

    /// <summary>The scene its root lies in; null for templates.</summary>
    public Scene? Scene => Transform.Root.Owner.RootedIn;

    /// <summary>Set on roots only.</summary>
    internal Scene? RootedIn { get; set; }

    public IReadOnlyList<Component> Components => ComponentList;

    internal List<Component> ComponentList { get; } = [];

    /// <summary>Where a template takes in the children that its user writes.</summary>
    internal bool IsSlot { get; set; }

    /// <summary>Hooks of all that becomes active or inactive below run inside the call.</summary>
    public void SetActive(bool active)
    {
        if (isActive == active)
            return;
        if (IsTemplate || IsDestroyed)
        {
            isActive = active;
            return;
        }
        var wasActive = IsActiveInHierarchy;
        isActive = active;
        Transform.OnActivityChanged();
        if (active && IsActiveInHierarchy)
            World.Lifecycle.Activate(this);
        else if (!active && wasActive)
            World.Lifecycle.Deactivate(this);
    }

    /// <summary>Changes the layer of this and of everything below that shared it, such as all parts of a model.</summary>
    public void MoveToLayer(int layer)
    {
        var old = Layer;
        Move(this);

        void Move(SceneObject at)
        {
            if (at.Layer == old)
                at.Layer = layer;
            foreach (var child in at.Transform.ChildList)
                Move(child.Owner);
        }
    }

    public T Add<T>() where T : Component, new() => (T)Add(new T());

    public Component Add(Type type) =>
        Add((Component)(Activator.CreateInstance(type) ?? throw new ArgumentException($"{type} can't be made.", nameof(type))));

    private Component Add(Component component)
    {
        Attach(component);
        World.Lifecycle.Activate(component);
        return component;
    }

    /// <summary>Makes the component part of this without bringing it to life yet.</summary>
    internal void Attach(Component component)
    {
        if (component is Transform)
            throw new ArgumentException("An object has one transform, made with it.", nameof(component));
        if (component is Graphic or ILayoutController && Transform is not RectTransform)
            throw new InvalidOperationException($"a {component.GetType().Name} needs a rectangle, and {Name} has none: give it a rect, or a parent with one.");
        component.Owner = this;
        ComponentList.Add(component);
    }

    /// <summary>
    /// Calls those of its components that listen. They may add and remove components meanwhile; an error in one doesn't keep the
    /// news from the others.
    /// </summary>
    internal void Tell<TListener, TNews>(TNews news, Action<TListener, TNews> call, bool evenInactive = false) where TListener : class
    {
        for (var i = 0; i < ComponentList.Count; i++)
        {
            var component = ComponentList[i];
            if (component is not TListener listener || component.IsDestroyed || !(evenInactive ? component.Enabled : component.IsActiveAndEnabled))
                continue;
            try
            {
                call(listener, news);
            }
            catch (Exception error)
            {
                Log.Exception(error, component, typeof(TListener).Name);
            }
        }
    }

    /// <summary>The first component of this class or interface on this object; null when there is none.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in ComponentList)
            if (component is T match)
                return match;
        return null;
    }

    public Component? Get(Type type)
    {
        foreach (var component in ComponentList)
            if (type.IsInstanceOfType(component))
                return component;
        return null;
    }

    public bool TryGet<T>([NotNullWhen(true)] out T? component) where T : class => (component = Get<T>()) is not null;

    /// <summary>The first match on this object or below, depth first in sibling order.</summary>
    public T? GetInChildren<T>(bool evenInactive = false) where T : class
    {
        if (!isActive && !evenInactive)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in Transform.ChildList)
            if (child.Owner.GetInChildren<T>(evenInactive) is { } match)
                return match;
        return null;
    }

    /// <summary>All matches on this object and below, depth first in sibling order.</summary>
    public List<T> GetAllInChildren<T>(bool evenInactive = false) where T : class
    {
        var found = new List<T>();
        GetAllInChildren(found, evenInactive);
        return found;
    }

    /// <summary>Adds all matches to a list of the caller.</summary>
    public void GetAllInChildren<T>(List<T> found, bool evenInactive = false) where T : class
    {
        if (!isActive && !evenInactive)
            return;
        foreach (var component in ComponentList)
            if (component is T match)
                found.Add(match);
        foreach (var child in Transform.ChildList)
            child.Owner.GetAllInChildren(found, evenInactive);
    }

    /// <summary>The first match on this object or the nearest one above.</summary>
    public T? GetInParents<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Transform.Parent?.Owner)
            if (at.Get<T>() is { } match)
                return match;
        return null;
    }

    /// <summary>
    /// The first object of this name below, inactive ones included: among the children, then below each of them in turn. Null when
    /// there is none.
    /// </summary>
    public SceneObject? FindDeep(string name)
    {
        foreach (var child in Transform.ChildList)
            if (child.Owner.Name == name)
                return child.Owner;
        foreach (var child in Transform.ChildList)
            if (child.Owner.FindDeep(name) is { } match)
                return match;
        return null;
    }

    public override string ToString() => Name;
}
