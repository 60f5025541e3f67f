using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Something of the interface that is seen. It fills its object's rectangle and catches pointers there.</summary>
public abstract class Graphic : Component
{
    [Authored] private Color color = Color.White;
    [Authored] private UiMaterial? material;
    [Authored] private bool catchesPointer = true;

    /// <summary>Multiplies the picture's own colours.</summary>
    public Color Color
    {
        get => color;
        set
        {
            if (color == value)
                return;
            color = value;
            Redraw();
        }
    }

    /// <summary>An effect on the way to the screen; null is the plain look.</summary>
    public UiMaterial? Material { get => material; set => material = value; }

    public bool CatchesPointer { get => catchesPointer; set => catchesPointer = value; }

    public RectTransform Rect => (RectTransform)Transform;

    internal Outline? Outline
    {
        get;
        set
        {
            field = value;
            Redraw();
        }
    }

    /// <summary>The colour with the state of its control.</summary>
    internal Color ShownColor => Light == 0 ? color : Color.Lerp(color, (Light > 0 ? Color.White : Color.Black).WithAlpha(color.A), MathF.Abs(Light));

    internal MeshCache Mesh { get; } = new();

    /// <summary>Lightened towards white (above 0) or darkened, by a control that shows its state.</summary>
    internal float Light
    {
        get;
        set
        {
            field = value;
            Redraw();
        }
    }

    /// <summary>In each frame that lists it, before it is asked whether the look changed.</summary>
    internal virtual void Prepare() { }

    /// <summary>Adds what is to be seen, in the object's own space.</summary>
    internal abstract void Build(MeshBuilder mesh);

    /// <summary>The look changed: it is built anew with the next picture.</summary>
    protected void Redraw() => Mesh.IsStale = true;

    /// <summary>The wanted size changed: layouts above look again.</summary>
    protected void ChangeSize()
    {
        Redraw();
        if ((State & LifeState.Enabled) != 0)
            World.Module<LayoutModule>().Mark(Rect);
    }

    protected internal override void OnEnable() => ChangeSize();

    protected internal override void OnDisable()
    {
        if (!Owner.IsDestroyed)
            World.Module<LayoutModule>().Mark(Rect);
    }

    internal virtual bool Contains(Vector2 localPoint)
    {
        var (min, max) = (Rect.Min, Rect.Max);
        return localPoint.X >= min.X && localPoint.Y >= min.Y && localPoint.X <= max.X && localPoint.Y <= max.Y;
    }
}
