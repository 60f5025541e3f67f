using System.Numerics;

namespace Sixfold.Engine;

/// <summary>All canvases in their order: gathers what is to be seen, draws it, and finds what lies below a pointer.</summary>
public sealed class CanvasModule : WorldModule
{
    private readonly List<Canvas> canvases = [];
    private readonly List<CanvasLayer> layers = [];
    private readonly List<CanvasOverlay> overlays = [];
    private readonly List<Selectable> controls = [];
    private CanvasGatherer? gatherer;
    private UiDrawer? drawer;
    private Vector2 screen;

    /// <summary>Draw calls that the last picture's interface took.</summary>
    public int BatchCount { get; private set; }

    /// <summary>The topmost thing at a screen point that catches pointers; null when there is none.</summary>
    public SceneObject? Pick(Vector2 screenPoint)
    {
        for (var i = layers.Count - 1; i >= 0; i--)
        {
            var layer = layers[i];
            if (!layer.Root.Exists() || layer.ToCanvas(screenPoint) is not { } place)
                continue;
            for (var k = layer.Items.Count - 1; k >= 0; k--)
            {
                var item = layer.Items[k];
                if (!item.CatchesPointer || !layer.Clips[item.Clip].Contains(place) || !item.Graphic.IsActiveAndEnabled)
                    continue;
                if (item.Graphic.Rect.ScreenToLocal(screenPoint, layer.Root) is { } point && item.Graphic.Contains(point) && Admits(item.Graphic.Owner, screenPoint, layer.SeenBy))
                    return item.Graphic.Owner;
            }
        }
        return null;
    }

    /// <summary>
    /// The control after or before another that a pointer could reach, if need be by turning a list, and that shows when it has the keys; the first
    /// when there is none to start from. From anything else, as a view that has just opened, it is the first one in there.
    /// </summary>
    internal Selectable? NextControl(SceneObject? from, bool isBack)
    {
        controls.Clear();
        foreach (var layer in layers)
            foreach (var item in layer.Items)
                // The one to start from keeps its place when it has just been switched off, as by a purchase.
                if (item.CatchesPointer && item.Graphic.Get<Selectable>() is { focusMark: not null } control
                    && (control.IsInteractable || control.Owner == from) && !controls.Contains(control))
                    controls.Add(control);
        var at = controls.FindIndex(c => c.Owner == from);
        if (at < 0 && from is not null && controls.FindIndex(c => c.Transform.IsBelow(from.Transform)) is >= 0 and var first)
            at = isBack ? first : first - 1;
        if (at < 0 && isBack)
            at = 0;
        for (var way = 1; way <= controls.Count; way++)
        {
            var next = controls[(at + (isBack ? controls.Count - way : way)) % controls.Count];
            if (next.IsInteractable && !IsCovered(next))
                return next;
        }
        return null;
    }

    /// <summary>Nothing lies over its middle, and it hasn't slid off the screen.</summary>
    internal bool IsReachable(Selectable control)
    {
        var middle = PlayedInput.MiddleOf(control.Owner);
        return middle == Vector2.Clamp(middle, Vector2.Zero, screen) && Pick(middle) is { } hit && hit.Transform.IsBelow(control.Transform);
    }

    /// <summary>Out of sight, and no list would bring it back.</summary>
    internal bool IsCovered(Selectable control) => !IsReachable(control) && !IsScrolledAway(control);

    /// <summary>Its list would bring it into sight, and nothing lies over the list where it would come in.</summary>
    private bool IsScrolledAway(Selectable control)
    {
        if (control.Owner.GetInParents<ScrollView>() is not { ShowsFocus: true } list)
            return false;
        var middle = PlayedInput.MiddleOf(control.Owner);
        var (low, high) = (list.Viewport.ToWorld(new Vector3(list.Viewport.Min, 0)), list.Viewport.ToWorld(new Vector3(list.Viewport.Max, 0)));
        var entry = Vector2.Clamp(middle, new Vector2(low.X + 1, low.Y + 1), new Vector2(high.X - 1, high.Y - 1));
        // A closed panel waits beside the screen, with its lists.
        return entry != middle && entry == Vector2.Clamp(entry, Vector2.Zero, screen) && (Pick(entry) is not { } hit || hit.Transform.IsBelow(list.Transform) || IsBehind(hit, control.Owner));
    }

    private bool IsBehind(SceneObject thing, SceneObject other)
    {
        foreach (var layer in layers)
            foreach (var item in layer.Items)
                if (item.Graphic.Owner == thing || item.Graphic.Owner == other)
                    return item.Graphic.Owner == thing;
        return false;
    }

    internal void Add(Canvas canvas)
    {
        canvases.Add(canvas);
        Fit(canvas);
    }

    internal void Remove(Canvas canvas) => canvases.Remove(canvas);

    /// <summary>Gives a canvas over the screen its size and place, so that world units are reference pixels.</summary>
    internal void Fit(Canvas canvas)
    {
        if (canvas.IsInWorld || !canvas.IsRoot || canvas.Transform is not RectTransform rect)
            return;
        canvas.RememberRect(rect);
        var size = World.Module<CameraModule>().ScreenSize;
        (rect.AnchorMin, rect.AnchorMax) = (new Vector2(0.5f), new Vector2(0.5f));
        rect.SizeDelta = size;
        var place = new Vector3(size * rect.Pivot, 0);
        if (rect.Position != place)
            rect.Position = place;
        if (canvas.Camera is not { orthographicSize: > 0 } camera)
            return;
        // What is put beside the interface in the world is then seen where it lies.
        camera.orthographicSize = size.Y / 2;
        (camera.near, camera.far) = (1, 2000);
        camera.Transform.SetPlace(new Vector3(size / 2, 1000), Quaternion.Identity);
    }

    internal bool CoversScreen(Camera? seenBy)
    {
        foreach (var layer in layers)
            if (layer.CoversScreen && layer.SeenBy == seenBy)
                return true;
        return false;
    }

    internal void Draw(Camera? seenBy, int width)
    {
        drawer ??= new UiDrawer(World);
        drawer.Draw(layers, seenBy, width);
    }

    protected internal override void OnLayout()
    {
        var size = World.Module<CameraModule>().ScreenSize;
        if (size != screen)
        {
            screen = size;
            foreach (var canvas in canvases)
                Fit(canvas);
            World.Module<LayoutModule>().LayOutNow();
        }
        gatherer ??= new CanvasGatherer(World);
        gatherer.Gather(canvases, layers);
        if (!World.Options.IsHeadless)
            FollowCameras();
    }

    protected internal override void OnDraw()
    {
        BatchCount = drawer?.BatchCount ?? 0;
        if (drawer is not null)
            drawer.BatchCount = 0;
    }

    protected internal override void OnShutdown()
    {
        if (Raylib_cs.Raylib.IsWindowReady())
            drawer?.Dispose();
    }

    /// <summary>One overlay for each camera that has canvases.</summary>
    private void FollowCameras()
    {
        foreach (var layer in layers)
        {
            var isKnown = false;
            foreach (var overlay in overlays)
                isKnown |= overlay.SeenBy == layer.SeenBy;
            if (isKnown)
                continue;
            var added = new CanvasOverlay(this, layer.SeenBy);
            overlays.Add(added);
            World.Module<RenderModule>().AddOverlay(added);
        }
        for (var i = overlays.Count - 1; i >= 0; i--)
        {
            if (overlays[i].SeenBy is not { IsDestroyed: true })
                continue;
            World.Module<RenderModule>().RemoveOverlay(overlays[i]);
            overlays.RemoveAt(i);
        }
    }

    private static bool Admits(SceneObject thing, Vector2 screenPoint, Camera? camera)
    {
        for (var at = thing; at is not null; at = at.Transform.Parent?.Owner)
            foreach (var component in at.ComponentList)
                if (component is IPointerFilter filter && component.Enabled && !filter.IsRaycastLocationValid(screenPoint, camera))
                    return false;
        return true;
    }
}
