using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Walks all canvases once a frame and lists what is seen, back to front, with its opacity and mask.</summary>
internal sealed class CanvasGatherer(World world)
{
    private const float DeadAlpha = 0.45f;

    private readonly Stack<CanvasLayer> spare = new();
    private List<CanvasLayer> layers = null!;

    public void Gather(List<Canvas> canvases, List<CanvasLayer> into)
    {
        layers = into;
        foreach (var layer in layers)
        {
            layer.Items.Clear();
            layer.Clips.Clear();
            layer.Squeezes.Clear();
            spare.Push(layer);
        }
        layers.Clear();
        // Canvases may come and go while controls learn whether they are open.
        for (var i = 0; i < canvases.Count; i++)
            if (canvases[i].IsRoot && canvases[i].Transform is RectTransform)
                Walk(canvases[i].Owner, Begin(canvases[i], canvases[i], ClipArea.None), Seen.Fully);
        Sort();
    }

    private CanvasLayer Begin(Canvas canvas, Canvas root, ClipArea clip)
    {
        var layer = spare.Count > 0 ? spare.Pop() : new CanvasLayer();
        (layer.Root, layer.Order, layer.CoversScreen) = (root, canvas.Order, false);
        layer.SeenBy = root.Camera ?? (root.IsInWorld ? world.Module<CameraModule>().Main : null);
        layer.Clips.Add(clip);
        layer.Squeezes.Add(Vector3.UnitZ);
        layers.Add(layer);
        return layer;
    }

    private void Walk(SceneObject thing, CanvasLayer layer, Seen seen)
    {
        if (!thing.IsActive)
            return;
        var components = thing.ComponentList;
        Mask? mask = null;
        for (var i = 0; i < components.Count; i++)
        {
            switch (components[i])
            {
                case CanvasGroup { Enabled: true } group:
                    if (group.IgnoresGroupsAbove)
                        seen = Seen.Fully with { Clip = seen.Clip, Squeeze = seen.Squeeze };
                    seen = seen with { Alpha = seen.Alpha * group.Alpha, IsOpen = seen.IsOpen && group.Interactable, Blocks = seen.Blocks && group.BlocksInput };
                    break;
                case Canvas { Enabled: false }:
                    return;
                case Canvas { OverridesOrder: true } canvas when canvas != layer.Root:
                    layer = Begin(canvas, layer.Root, layer.Clips[seen.Clip]);
                    seen = seen with { Clip = 0, Squeeze = 0 };
                    break;
                case Mask { Enabled: true } found:
                    mask = found;
                    break;
            }
        }
        for (var i = 0; i < components.Count; i++)
            if (components[i] is Selectable control)
            {
                control.TellGroups(seen.IsOpen);
                if (control.Look == ControlState.Disabled)
                    seen = seen with { Alpha = seen.Alpha * DeadAlpha, IsDead = true };
                if (control.ShownSize is < 1 and var size)
                    seen = seen with { Squeeze = AddSqueeze(layer, (RectTransform)thing.Transform, size) };
            }
        for (var i = 0; i < components.Count; i++)
            if (components[i] is Graphic { Enabled: true } graphic)
                Add(graphic, layer, seen);
        if (mask is not null)
        {
            var area = layer.Clips[seen.Clip].Inside(BoxOf(mask, layer.Root), mask.cornerRadius, mask.softness);
            if (area.IsEmpty)
                return;
            layer.Clips.Add(area);
            seen = seen with { Clip = layer.Clips.Count - 1 };
        }
        var children = thing.Transform.ChildList;
        for (var i = 0; i < children.Count; i++)
            if (children[i] is RectTransform)
                Walk(children[i].Owner, layer, seen);
    }

    private void Add(Graphic graphic, CanvasLayer layer, in Seen seen)
    {
        var catches = graphic.CatchesPointer && seen.Blocks;
        if (!catches && (seen.Alpha <= 0 || graphic.Color.A <= 0))
            return;
        graphic.Prepare();
        if (graphic is Image { isOpaque: true, Color.A: >= 1 } && seen is { Alpha: >= 1, Clip: 0, Squeeze: 0 } && !layer.Root.IsInWorld)
            layer.CoversScreen |= FillsScreen(graphic.Rect);
        layer.Items.Add(new CanvasItem(graphic, seen.Alpha, seen.Clip, seen.Squeeze, catches, seen.IsDead));
    }

    private bool FillsScreen(RectTransform rect)
    {
        var (low, high) = (Vector2.Transform(rect.Min, rect.WorldMatrix), Vector2.Transform(rect.Max, rect.WorldMatrix));
        var rest = world.Module<CameraModule>().ScreenSize - high;
        return low is { X: < 0.5f, Y: < 0.5f } && rest is { X: < 0.5f, Y: < 0.5f };
    }

    private static int AddSqueeze(CanvasLayer layer, RectTransform rect, float size)
    {
        var middle = Vector3.Transform(new Vector3((rect.Min + rect.Max) / 2, 0), ToCanvas(rect, layer.Root));
        layer.Squeezes.Add(new Vector3(middle.X, middle.Y, size));
        return layer.Squeezes.Count - 1;
    }

    private static Matrix4x4 ToCanvas(RectTransform rect, Canvas root) =>
        root.IsInWorld && Matrix4x4.Invert(root.Transform.WorldMatrix, out var fromWorld) ? rect.WorldMatrix * fromWorld : rect.WorldMatrix;

    /// <summary>The mask's rectangle in the canvas's space; of a turned one, what encloses it.</summary>
    private static Vector4 BoxOf(Mask mask, Canvas root)
    {
        var rect = (RectTransform)mask.Transform;
        var matrix = ToCanvas(rect, root);
        var low = rect.Min + new Vector2(mask.padding.X, mask.padding.Y);
        var high = rect.Max - new Vector2(mask.padding.Z, mask.padding.W);
        var a = Vector2.Transform(low, matrix);
        var b = Vector2.Transform(high, matrix);
        var c = Vector2.Transform(new Vector2(low.X, high.Y), matrix);
        var d = Vector2.Transform(new Vector2(high.X, low.Y), matrix);
        var min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        var max = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        return new Vector4(min, max.X, max.Y);
    }

    /// <summary>By camera, those over the whole screen last, then by order, equals as they were found.</summary>
    private void Sort()
    {
        for (var i = 1; i < layers.Count; i++)
            for (var j = i; j > 0 && IsBefore(layers[j], layers[j - 1]); j--)
                (layers[j], layers[j - 1]) = (layers[j - 1], layers[j]);
    }

    private static bool IsBefore(CanvasLayer a, CanvasLayer b)
    {
        if (a.SeenBy != b.SeenBy)
            return a.SeenBy is not null && (b.SeenBy is null || a.SeenBy.Order < b.SeenBy.Order);
        return a.Order < b.Order;
    }

    private readonly record struct Seen(float Alpha, bool IsOpen, bool Blocks, int Clip, int Squeeze, bool IsDead)
    {
        public static Seen Fully => new(1, true, true, 0, 0, false);
    }
}
