/*
 * Resizes its own rectangle to the least or preferred size that LayoutModule.SizeOf reports, one
 * axis at a time. Enabling it or setting a mode marks the rectangle, and LayoutModule then calls
 * LayOut.
 */
namespace Sixfold.Engine;

/// <summary>Makes its object as large as what it shows or holds.</summary>
public sealed class FitContent : Component, ILayoutController
{
    [Authored] private FitMode width;
    [Authored] private FitMode height;

    public FitMode Width { get => width; set => Set(ref width, value); }

    public FitMode Height { get => height; set => Set(ref height, value); }

    /// <summary>
    /// True puts this before a LayoutGroup on the same object, which then places its children in
    /// the new size.
    /// </summary>
    bool ILayoutController.SetsItself => true;

    void ILayoutController.LayOut(int axis)
    {
        var mode = axis == 0 ? width : height;
        if (mode == FitMode.None)
            return;
        var rect = (RectTransform)Transform;
        var size = LayoutModule.SizeOf(rect, axis);
        rect.Resize(axis, mode == FitMode.Min ? size.Min : size.Preferred);
    }

    protected internal override void OnEnable() => World.Module<LayoutModule>().Mark((RectTransform)Transform);

    private void Set(ref FitMode field, FitMode value)
    {
        field = value;
        if ((State & LifeState.Enabled) != 0)
            World.Module<LayoutModule>().Mark((RectTransform)Transform);
    }
}
