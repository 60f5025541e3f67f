using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>
/// Gives each toast the first free place from the top. There it stays, whatever comes and goes beside it: a hand may be on its way to the button.
/// </summary>
public sealed class ToastColumn : Component
{
    private const float Gap = 16;

    /// <summary>A toast fits into the place of one that was as high, however their heights were rounded.</summary>
    private const float Give = 1;

    /// <summary>Reference pixels a second, on the way back.</summary>
    private const float Pace = 3000;

    private readonly List<RectTransform> toasts = [];
    private float shift;

    /// <summary>Slides into the column's place. The toasts make way for it and come back once it has gone or is covered, unless the pointer lies on one of them.</summary>
    public RectTransform? Panel { get; set; }

    private RectTransform Rect => (RectTransform)Transform;

    public bool IsOnToast(Vector2 screenPoint) => World.Module<PointerModule>().Pick(screenPoint) is { } top && top.Transform.IsBelow(Transform);

    protected override void OnLateFrame()
    {
        toasts.Clear();
        // The oldest first. Each begins before all others.
        for (var i = Transform.ChildCount - 1; i >= 0; i--)
            if (Transform.GetChild(i) is RectTransform toast)
                Place(toast);
        var wanted = MeasurePanel();
        if (wanted < shift && toasts.Count > 0)
            wanted = IsOnToast(World.Module<InputModule>().PointerPosition) ? shift : Math.Max(wanted, shift - Pace * Time.Delta);
        if (wanted == shift)
            return;
        Rect.AnchoredPosition += new Vector2(shift - wanted, 0);
        shift = wanted;
    }

    /// <summary>How far the panel reaches into the column's own place, with a gap beside it.</summary>
    private float MeasurePanel()
    {
        if (!Panel.Exists() || !Panel.Owner.IsActiveInHierarchy || IsCovered(Panel))
            return 0;
        var edge = Rect.ToWorld(new Vector3(Rect.Max, 0)).X + shift;
        return Math.Max(0, MathF.Round(edge + Gap - Panel.ToWorld(new Vector3(Panel.Min, 0)).X));
    }

    /// <summary>Another screen lies over it.</summary>
    private bool IsCovered(RectTransform panel)
    {
        var middle = panel.ToWorld(new Vector3((panel.Min + panel.Max) / 2, 0));
        return World.Module<PointerModule>().Pick(new Vector2(middle.X, middle.Y)) is { } top && !top.Transform.IsBelow(panel) && !top.Transform.IsBelow(Transform);
    }

    private void Place(RectTransform toast)
    {
        // Whoever hangs in the corner has his place.
        if (toast.AnchorMin != Vector2.One)
        {
            (toast.AnchorMin, toast.AnchorMax) = (Vector2.One, Vector2.One);
            // Its height follows its words.
            Canvas.LayOutNow();
            toast.AnchoredPosition = new Vector2(0, -FindTop(toast.Size.Y) - toast.Size.Y / 2);
        }
        toasts.Add(toast);
    }

    private float FindTop(float height)
    {
        var top = 0f;
        // Whatever is in the way moves it down, where another one may be.
        for (var i = 0; i < toasts.Count; i++)
        {
            var (middle, half) = (-toasts[i].AnchoredPosition.Y, toasts[i].Size.Y / 2 + Gap);
            if (top + height <= middle - half + Give || top >= middle + half - Give)
                continue;
            top = middle + half;
            i = -1;
        }
        return top;
    }
}
