using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Where an object is, and what hangs below it. Position, rotation and scale are kept apart, so nothing is lost at scale 0.
/// Right-handed: +X right, +Y up, forward is -Z.
/// </summary>
public class Transform : Component
{
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Matrix4x4 worldMatrix = Matrix4x4.Identity;
    private bool isStale = true;

    /// <summary>Told when the place in the world changes, once until it is read again. Physics follows objects by it.</summary>
    internal event Action? Moved;

    /// <summary>Raised before and after this hangs elsewhere.</summary>
    public event Action? ParentChanging, ParentChanged;

    public Transform? Parent { get; private set; }

    public IReadOnlyList<Transform> Children => ChildList;

    public int ChildCount => ChildList.Count;

    internal List<Transform> ChildList { get; } = [];

    /// <summary>Grows whenever the place in the world changed since it was last read: a cheap test for drawers.</summary>
    public int Revision { get; private set; }

    public Transform Root
    {
        get
        {
            var at = this;
            while (at.Parent is { } parent)
                at = parent;
            return at;
        }
    }

    [Authored]
    public virtual Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            localPosition = value;
            Touch();
        }
    }

    [Authored]
    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = value;
            Touch();
        }
    }

    [Authored]
    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value;
            Touch();
        }
    }

    /// <summary>Degrees about x, y and z, applied z first, then x, then y.</summary>
    public Vector3 LocalAngles
    {
        get => Angles.FromRotation(localRotation);
        set => LocalRotation = Angles.ToRotation(value);
    }

    public Vector3 Position
    {
        get => WorldMatrix.Translation;
        set => LocalPosition = Parent is null ? value : Parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => Parent is null ? localRotation : Quaternion.Normalize(Parent.Rotation * localRotation);
        set => LocalRotation = Parent is null ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.Rotation) * value);
    }

    /// <summary>Scales of all above multiplied; exact while no turned object is stretched.</summary>
    public Vector3 WorldScale => Parent is null ? localScale : localScale * Parent.WorldScale;

    public Vector3 Forward => Vector3.Transform(-Vector3.UnitZ, Rotation);

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>From this object's own space into the world.</summary>
    public Matrix4x4 WorldMatrix
    {
        get
        {
            if (!isStale)
                return worldMatrix;
            isStale = false;
            worldMatrix = Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation);
            worldMatrix.Translation = LocalPosition;
            if (Parent is not null)
                worldMatrix *= Parent.WorldMatrix;
            return worldMatrix;
        }
    }

    public Vector3 ToWorld(Vector3 localPoint) => Vector3.Transform(localPoint, WorldMatrix);

    /// <summary>A world point in this object's space. Along an axis with scale 0 the answer is 0.</summary>
    public Vector3 ToLocal(Vector3 worldPoint)
    {
        if (Matrix4x4.Invert(WorldMatrix, out var inverse))
            return Vector3.Transform(worldPoint, inverse);
        var turned = Vector3.Transform(worldPoint - Position, Quaternion.Inverse(Rotation));
        var scale = WorldScale;
        return new Vector3(Divide(turned.X, scale.X), Divide(turned.Y, scale.Y), Divide(turned.Z, scale.Z));

        static float Divide(float value, float by) => by == 0 ? 0 : value / by;
    }

    public void SetPlace(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    /// <summary>Turns so that forward points at the place; no change when that is where it stands.</summary>
    public void LookAt(Vector3 target, Vector3? up = null)
    {
        var direction = target - Position;
        if (direction.LengthSquared() > 1e-12f)
            Rotation = Angles.LookRotation(direction, up ?? Vector3.UnitY);
    }

    /// <summary>Turns by degrees about an axis, of the world or of the object itself.</summary>
    public void Rotate(Vector3 axis, float degrees, bool aboutWorldAxis = false)
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), float.DegreesToRadians(degrees));
        if (aboutWorldAxis)
            Rotation = turn * Rotation;
        else
            LocalRotation = Quaternion.Normalize(localRotation * turn);
    }

    /// <summary>Sets the whole place below the parent at once, for code that moves many things every frame.</summary>
    internal void SetLocal(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        (localRotation, localScale) = (rotation, scale);
        LocalPosition = position;
    }

    public Transform GetChild(int index) => ChildList[index];

    /// <summary>A direct child by its name, or by a path such as "Panel/Title"; null when there is none.</summary>
    public Transform? Find(string path)
    {
        var at = this;
        foreach (var part in path.Split('/'))
        {
            Transform? next = null;
            foreach (var child in at.ChildList)
            {
                if (child.Owner.Name != part)
                    continue;
                next = child;
                break;
            }
            if (next is null)
                return null;
            at = next;
        }
        return at;
    }

    /// <summary>
    /// Hangs this below another object as its last child, or makes it a root of the scene that came last. What is destroyed stays
    /// where it was.
    /// </summary>
    public void SetParent(Transform? parent, bool keepWorldPlace = true)
    {
        if (parent == Parent || IsDestroyed)
            return;
        if (parent is not null && (parent.IsDestroyed || parent.IsBelow(this) || parent.Owner.IsTemplate != Owner.IsTemplate))
            throw new ArgumentException($"{Owner.Name} can't hang below {parent.Owner.Name}.", nameof(parent));
        var position = Position;
        var rotation = Rotation;
        var scale = WorldScale;
        var wasActive = Owner.IsActiveInHierarchy;

        ParentChanging?.Invoke();
        LeaveParent();
        Parent = parent;
        if (parent is not null)
            parent.ChildList.Add(this);
        else if (!Owner.IsTemplate)
            World.SceneForNewObjects.Add(Owner);
        if (keepWorldPlace)
        {
            var above = parent?.WorldScale ?? Vector3.One;
            localScale = new Vector3(Ratio(scale.X, above.X), Ratio(scale.Y, above.Y), Ratio(scale.Z, above.Z));
            Rotation = rotation;
            Touch();
            Position = position;
        }
        Touch();
        OnParentChanged();
        parent?.OnChildrenChanged();
        ParentChanged?.Invoke();

        var isActive = Owner.IsActiveInHierarchy;
        if (isActive && !wasActive)
            World.Lifecycle.Activate(Owner);
        else if (wasActive && !isActive)
            World.Lifecycle.Deactivate(Owner);

        static float Ratio(float value, float by) => by == 0 ? value : value / by;
    }

    public bool IsBelow(Transform other)
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at == other)
                return true;
        return false;
    }

    /// <summary>The place among the siblings: order of drawing and of layout. What is destroyed takes none any more.</summary>
    public int SiblingIndex
    {
        get => Parent?.ChildList.IndexOf(this) ?? Owner.Scene?.RootList.IndexOf(Owner) ?? 0;
        set
        {
            if (IsDestroyed)
                return;
            if (Parent is null)
            {
                if (Owner.RootedIn is { } scene)
                {
                    scene.Remove(Owner);
                    scene.Add(Owner, value);
                }
                return;
            }
            Parent.ChildList.Remove(this);
            Parent.ChildList.Insert(Math.Clamp(value, 0, Parent.ChildList.Count), this);
            Parent.OnChildrenChanged();
        }
    }

    public void MoveToFront() => SiblingIndex = int.MaxValue;

    public void MoveToBack() => SiblingIndex = 0;

    public void DestroyChildren()
    {
        for (var i = ChildList.Count - 1; i >= 0; i--)
            ChildList[i].Owner.Destroy();
    }

    /// <summary>Leaves the parent's or the scene's list; the place in the world stays readable.</summary>
    internal void LeaveParent()
    {
        if (Parent is { } parent)
        {
            parent.ChildList.Remove(this);
            parent.OnChildrenChanged();
        }
        else
        {
            Owner.RootedIn?.Remove(Owner);
        }
    }

    /// <summary>Hangs a half-made object below its parent without hooks or change of values.</summary>
    internal void Adopt(Transform child)
    {
        child.Parent = this;
        ChildList.Add(child);
    }

    internal virtual void TakePlaceOf(Transform other)
    {
        localPosition = other.localPosition;
        localRotation = other.localRotation;
        localScale = other.localScale;
        Touch();
    }

    /// <summary>The place of this and all below has to be worked out anew.</summary>
    protected internal void Touch()
    {
        if (isStale)
            return;
        isStale = true;
        Revision++;
        Moved?.Invoke();
        foreach (var child in ChildList)
            child.Touch();
    }

    /// <summary>A child came, went or changed its place or activity: layouts above have to look again.</summary>
    protected internal virtual void OnChildrenChanged() { }

    /// <summary>Hangs elsewhere now.</summary>
    private protected virtual void OnParentChanged() { }

    internal void OnActivityChanged() => Parent?.OnChildrenChanged();
}
