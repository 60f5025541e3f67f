namespace Sixfold.Engine;

/// <summary>
/// Tells a layout how large its object is to be, whatever it shows. A value below 0 leaves that to the object's other parts.
/// </summary>
public sealed class LayoutElement : Component
{
    [Authored] private bool ignoresLayout;
    [Authored] private float minWidth = -1;
    [Authored] private float minHeight = -1;
    [Authored] private float preferredWidth = -1;
    [Authored] private float preferredHeight = -1;
    [Authored] private float flexibleWidth = -1;
    [Authored] private float flexibleHeight = -1;

    /// <summary>Layouts pass the object over and leave it where it is.</summary>
    public bool IgnoresLayout
    {
        get => ignoresLayout;
        set
        {
            ignoresLayout = value;
            Mark();
        }
    }

    public float MinWidth { get => minWidth; set => Set(ref minWidth, value); }

    public float MinHeight { get => minHeight; set => Set(ref minHeight, value); }

    public float PreferredWidth { get => preferredWidth; set => Set(ref preferredWidth, value); }

    public float PreferredHeight { get => preferredHeight; set => Set(ref preferredHeight, value); }

    /// <summary>Share of the width that is left over.</summary>
    public float FlexibleWidth { get => flexibleWidth; set => Set(ref flexibleWidth, value); }

    public float FlexibleHeight { get => flexibleHeight; set => Set(ref flexibleHeight, value); }

    internal LayoutSize Override(LayoutSize size, int axis)
    {
        var (min, preferred, flexible) = axis == 0 ? (minWidth, preferredWidth, flexibleWidth) : (minHeight, preferredHeight, flexibleHeight);
        return new LayoutSize(min >= 0 ? min : size.Min, preferred >= 0 ? preferred : size.Preferred, flexible >= 0 ? flexible : size.Flexible);
    }

    protected internal override void OnEnable() => Mark();

    protected internal override void OnDisable() => Mark();

    private void Set(ref float field, float value)
    {
        if (field == value)
            return;
        field = value;
        Mark();
    }

    private void Mark()
    {
        if ((State & LifeState.Created) != 0 && !Owner.IsDestroyed)
            World.Module<LayoutModule>().Mark((RectTransform)Transform);
    }
}
