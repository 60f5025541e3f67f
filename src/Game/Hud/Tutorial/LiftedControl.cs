using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Hud;

/// <summary>
/// A living control that hangs in front of everything for a while. It lies over its place all the time, however the window or a list moves
/// that, and nothing else moves up meanwhile.
/// </summary>
internal sealed class LiftedControl
{
    private readonly RectTransform control, place;

    /// <param name="control">What is lifted.</param>
    /// <param name="ground">Takes it in.</param>
    /// <param name="place">What it lies over.</param>
    public LiftedControl(RectTransform control, Transform ground, RectTransform place)
    {
        (this.control, this.place) = (control, place);
        control.SetParent(ground, keepWorldPlace: false);
        Follow();
    }

    /// <summary>Leaves an empty place behind, for <see cref="PutBack"/>.</summary>
    public LiftedControl(RectTransform control, Transform ground)
        : this(control, ground, KeepPlace(control))
    {
    }

    /// <summary>Once a frame.</summary>
    public void Follow()
    {
        if (!control.Exists() || !place.Exists())
            return;
        (control.AnchorMin, control.AnchorMax, control.Pivot) = (new Vector2(0.5f), new Vector2(0.5f), place.Pivot);
        control.SizeDelta = place.Size;
        control.LocalScale = place.WorldScale / (control.Parent?.WorldScale ?? Vector3.One);
        control.Position = place.Position;
    }

    /// <summary>As if it had never been away. A control whose view has closed meanwhile goes after it.</summary>
    public void PutBack()
    {
        if (!control.Exists())
            return;
        if (!place.Exists())
        {
            control.Owner.Destroy();
            return;
        }
        control.SetParent(place.Parent, keepWorldPlace: false);
        Lay(control, place);
        control.SiblingIndex = place.SiblingIndex;
        place.Owner.Destroy();
    }

    private static RectTransform KeepPlace(RectTransform control)
    {
        var kept = new SceneObject("Place", control.Parent);
        var place = (RectTransform)kept.Transform;
        Lay(place, control);
        place.SiblingIndex = control.SiblingIndex;
        if (control.Get<LayoutElement>() is { } wanted)
        {
            var element = kept.Add<LayoutElement>();
            (element.MinWidth, element.PreferredWidth, element.FlexibleWidth) = (wanted.MinWidth, wanted.PreferredWidth, wanted.FlexibleWidth);
            (element.MinHeight, element.PreferredHeight, element.FlexibleHeight) = (wanted.MinHeight, wanted.PreferredHeight, wanted.FlexibleHeight);
        }
        return place;
    }

    private static void Lay(RectTransform rect, RectTransform like)
    {
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (like.AnchorMin, like.AnchorMax, like.Pivot);
        (rect.SizeDelta, rect.AnchoredPosition, rect.LocalScale) = (like.SizeDelta, like.AnchoredPosition, like.LocalScale);
    }
}
