using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>An element of the controls on the screen that the player may move, scale and fade.</summary>
public class VirtualControlElementBase : Component
{
    /// <summary>How far the player may scale and fade it.</summary>
    [Authored] private VirtualControlElementSettings settings = new();

    /// <summary>Of its middle from the edges that it hangs on, in reference pixels, or no finger would find it.</summary>
    private const float LeastInset = 30;

    private CanvasGroup? canvas_group;

    public VirtualControlElementSettings Settings => settings;

    /// <summary>Its rectangle in its own space.</summary>
    public (Vector2 Min, Vector2 Max) Bounds => (Rect.Min, Rect.Max);

    public float Alpha
    {
        get => Group.Alpha;
        set => Group.Alpha = value;
    }

    public float Scale
    {
        get => Transform.LocalScale.X;
        set => Transform.LocalScale = new Vector3(value);
    }

    private RectTransform Rect => (RectTransform)Transform;

    private CanvasGroup Group => canvas_group ??= Get<CanvasGroup>() ?? Owner.Add<CanvasGroup>();

    /// <summary>Puts each element below an object where a layout says. Elements without an entry stay as they are, and of two entries for one the later counts.</summary>
    public static void Apply(SceneObject root, IReadOnlyList<VirtualControlCompleteParams> layout)
    {
        var elements = root.GetAllInChildren<VirtualControlElementBase>(evenInactive: true);
        foreach (var entry in layout)
        {
            var element = elements.Find(element => element.Owner.Name == entry.name);
            element?.SetCompleteParams(entry);
            element?.KeepOnScreen();
        }
    }

    /// <param name="percent">0 is as faint as it may be, 1 as strong.</param>
    public void SetAlphaValue(float percent) => Alpha = float.Lerp(settings.min_alpha, settings.max_alpha, percent);

    /// <param name="percent">0 is as small as it may be, 1 as large.</param>
    public void SetScaleValue(float percent) => Scale = float.Lerp(settings.min_scale, settings.max_scale, percent);

    public VirtualControlCompleteParams GetCompleteParams() =>
        new(Owner.Name, new Vector3(Rect.AnchoredPosition, 0), Transform.LocalScale, Alpha);

    public void SetCompleteParams(VirtualControlCompleteParams place)
    {
        Rect.AnchoredPosition = new Vector2(place.position.x, place.position.y);
        Transform.LocalScale = place.scale;
        Alpha = place.alpha;
    }

    /// <summary>Stored layouts measure from a place near the edge, which may lie elsewhere by then.</summary>
    private void KeepOnScreen()
    {
        if (Transform.Parent is not RectTransform place)
            return;
        var at = place.AnchoredPosition + Rect.AnchoredPosition;
        Rect.AnchoredPosition += new Vector2(Missing(place.AnchorMin.X, at.X), Missing(place.AnchorMin.Y, at.Y));

        static float Missing(float edge, float at) => edge == 0 ? Math.Max(0, LeastInset - at) : edge == 1 ? Math.Min(0, -LeastInset - at) : 0;
    }
}
