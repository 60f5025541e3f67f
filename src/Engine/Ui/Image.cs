using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Shows a sprite, or a plain colour when it has none.</summary>
public sealed class Image : Graphic
{
    [Authored] private Sprite? sprite;
    [Authored] private ImageKind kind;
    [Authored] private FillKind fill;
    [Authored] private float fillAmount = 1;
    [Authored] private bool keepsShape;
    [Authored] private Vector4 border;
    [Authored] private float borderScale = 1;

    /// <summary>Nothing shows through its picture. Where it fills the screen, cameras needn't draw what lies behind.</summary>
    public bool isOpaque;

    public Sprite? Sprite
    {
        get => sprite;
        set
        {
            if (sprite == value)
                return;
            sprite = value;
            Redraw();
        }
    }

    public ImageKind Kind { get => kind; set => Set(ref kind, value); }

    /// <summary>How <see cref="FillAmount"/> cuts the picture when it is <see cref="ImageKind.Filled"/>.</summary>
    public FillKind Fill { get => fill; set => Set(ref fill, value); }

    /// <summary>Part of the picture that is shown, 0 to 1.</summary>
    public float FillAmount { get => fillAmount; set => Set(ref fillAmount, float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1)); }

    /// <summary>Fits the sprite into the rectangle without stretching it.</summary>
    public bool KeepsShape { get => keepsShape; set => Set(ref keepsShape, value); }

    /// <summary>Left, lower, right and upper part of the sprite, in its own units, that a sliced picture doesn't stretch.</summary>
    public Vector4 Border { get => border; set => Set(ref border, value); }

    /// <summary>Size of the border and of tiles, as a factor.</summary>
    public float BorderScale { get => borderScale; set => Set(ref borderScale, value); }

    /// <summary>Gives the rectangle the sprite's own size.</summary>
    public void SetNativeSize()
    {
        if (sprite is not null)
            Rect.SetSize(sprite.Size);
    }

    internal override void Build(MeshBuilder mesh)
    {
        if (sprite is not { IsDestroyed: true })
            ImageShapes.Build(this, mesh);
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Redraw();
    }
}
