using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Motions of everyday things. Each starts from where the thing is when its delay is over.</summary>
public static class TweenExtensions
{
    public static Tween TweenPosition(this Transform transform, Vector3 to, float seconds, Ease ease = Ease.OutCubic, float delay = 0) =>
        Tween.To(transform, () => Wide(transform.Position), Wide(to), seconds, v => transform.Position = Short(v), ease, delay);

    /// <summary>Only x in the world, so that y may follow another easing.</summary>
    public static Tween TweenX(this Transform transform, float to, float seconds, Ease ease = Ease.OutCubic, float delay = 0) =>
        Tween.To(transform, () => new Vector4(transform.Position.X), new Vector4(to), seconds, v => transform.Position = transform.Position with { X = v.X }, ease, delay);

    public static Tween TweenY(this Transform transform, float to, float seconds, Ease ease = Ease.OutCubic, float delay = 0) =>
        Tween.To(transform, () => new Vector4(transform.Position.Y), new Vector4(to), seconds, v => transform.Position = transform.Position with { Y = v.X }, ease, delay);

    public static Tween TweenLocalX(this Transform transform, float to, float seconds, Ease ease = Ease.OutCubic, float delay = 0) =>
        Tween.To(transform, () => new Vector4(transform.LocalPosition.X), new Vector4(to), seconds, v => transform.LocalPosition = transform.LocalPosition with { X = v.X }, ease, delay);

    public static Tween TweenLocalY(this Transform transform, float to, float seconds, Ease ease = Ease.OutCubic, float delay = 0) =>
        Tween.To(transform, () => new Vector4(transform.LocalPosition.Y), new Vector4(to), seconds, v => transform.LocalPosition = transform.LocalPosition with { Y = v.X }, ease, delay);

    /// <summary>To degrees about x, y and z, the short way round.</summary>
    public static Tween TweenAngles(this Transform transform, Vector3 to, float seconds, Ease ease = Ease.OutCubic, float delay = 0)
    {
        var start = Quaternion.Identity;
        var end = Angles.ToRotation(to);
        return Tween.To(transform, () =>
        {
            start = transform.LocalRotation;
            return Vector4.Zero;
        }, Vector4.One, seconds, v => transform.LocalRotation = v.X == 1 ? end : Quaternion.Slerp(start, end, v.X), ease, delay);
    }

    /// <summary>Turns by degrees about its own axis, any number of times round; with added loops it turns for ever.</summary>
    public static Tween TweenTurn(this Transform transform, Vector3 axis, float degrees, float seconds, Ease ease = Ease.Linear, float delay = 0)
    {
        var start = Quaternion.Identity;
        axis = Vector3.Normalize(axis);
        return Tween.To(transform, () =>
        {
            start = transform.LocalRotation;
            return Vector4.Zero;
        }, new Vector4(degrees), seconds, v => transform.LocalRotation = start * Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(v.X % 360)), ease, delay);
    }

    public static Tween TweenScale(this Transform transform, Vector3 to, float seconds, Ease ease = Ease.OutCubic, float delay = 0) =>
        Tween.To(transform, () => Wide(transform.LocalScale), Wide(to), seconds, v => transform.LocalScale = Short(v), ease, delay);

    public static Tween TweenScale(this Transform transform, float to, float seconds, Ease ease = Ease.OutCubic, float delay = 0) =>
        transform.TweenScale(new Vector3(to), seconds, ease, delay);

    public static Tween TweenAnchoredPosition(this RectTransform rect, Vector2 to, float seconds, Ease ease = Ease.OutCubic, float delay = 0) =>
        Tween.To(rect, () => new Vector4(rect.AnchoredPosition, 0, 0), new Vector4(to, 0, 0), seconds, v => rect.AnchoredPosition = new Vector2(v.X, v.Y), ease, delay);

    public static Tween TweenColor(this Graphic graphic, Color to, float seconds, Ease ease = Ease.OutCubic, float delay = 0) =>
        Tween.To(graphic, () => Wide(graphic.Color), Wide(to), seconds, v => graphic.Color = new Color(v.X, v.Y, v.Z, v.W), ease, delay);

    /// <summary>Only the opacity of the graphic's colour.</summary>
    public static Tween TweenAlpha(this Graphic graphic, float to, float seconds, Ease ease = Ease.OutCubic, float delay = 0) =>
        Tween.To(graphic, () => new Vector4(graphic.Color.A), new Vector4(to), seconds, v => graphic.Color = graphic.Color.WithAlpha(v.X), ease, delay);

    public static Tween TweenAlpha(this CanvasGroup group, float to, float seconds, Ease ease = Ease.OutCubic, float delay = 0) =>
        Tween.To(group, () => new Vector4(group.Alpha), new Vector4(to), seconds, v => group.Alpha = v.X, ease, delay);

    private static Vector4 Wide(Vector3 v) => new(v, 0);

    private static Vector4 Wide(Color c) => new(c.R, c.G, c.B, c.A);

    private static Vector3 Short(Vector4 v) => new(v.X, v.Y, v.Z);
}
