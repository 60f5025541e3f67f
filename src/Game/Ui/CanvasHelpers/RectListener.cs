using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Tells others what happens to its rectangle. Only for whoever builds on the game, which itself uses <c>RectTransform.Changed</c>.</summary>
/// <typeparam name="TSelf">The class itself: listeners get to know who tells.</typeparam>
public abstract class RectListener<TSelf> : Component where TSelf : RectListener<TSelf>
{
    private (ClipPlayer? Player, float Position) motion;
    private int groups;
    private Canvas? canvas;

    /// <summary>The size may have changed.</summary>
    public event Action<TSelf>? RectTransformDimensionsChange;

    public event Action<TSelf>? BeforeTransformParentChanged;

    public event Action<TSelf>? TransformParentChanged;

    /// <summary>A clip on the object or above it has moved on.</summary>
    public event Action<TSelf>? DidApplyAnimationProperties;

    /// <summary>A group on the object or above it came, went or was changed.</summary>
    public event Action<TSelf>? CanvasGroupChanged;

    /// <summary>It lies on another canvas.</summary>
    public event Action<TSelf>? CanvasHierarchyChanged;

    public RectTransform? SelfRectTransform => Transform as RectTransform;

    protected override void OnEnable()
    {
        if (SelfRectTransform is { } rect)
            rect.Changed += OnRectChanged;
        Transform.ParentChanging += OnParentChanging;
        Transform.ParentChanged += OnParentChanged;
        (motion, groups, canvas) = (FindMotion(), FindGroups(), Owner.GetInParents<Canvas>());
    }

    protected override void OnDisable()
    {
        if (SelfRectTransform is { } rect)
            rect.Changed -= OnRectChanged;
        Transform.ParentChanging -= OnParentChanging;
        Transform.ParentChanged -= OnParentChanged;
    }

    /// <summary>What is above doesn't tell, so it is asked once all has moved.</summary>
    protected override void OnLateFrame()
    {
        if (motion != (motion = FindMotion()))
            DidApplyAnimationProperties?.Invoke((TSelf)this);
        if (groups != (groups = FindGroups()))
            CanvasGroupChanged?.Invoke((TSelf)this);
        if (canvas != (canvas = Owner.GetInParents<Canvas>()))
            CanvasHierarchyChanged?.Invoke((TSelf)this);
    }

    private void OnRectChanged(RectTransform rect) => RectTransformDimensionsChange?.Invoke((TSelf)this);

    private void OnParentChanging() => BeforeTransformParentChanged?.Invoke((TSelf)this);

    private void OnParentChanged() => TransformParentChanged?.Invoke((TSelf)this);

    private (ClipPlayer? Player, float Position) FindMotion()
    {
        var player = Owner.GetInParents<ClipPlayer>();
        return (player, player?.Position ?? 0);
    }

    private int FindGroups()
    {
        var all = new HashCode();
        for (var at = Transform; at is not null; at = at.Parent)
            if (at.Get<CanvasGroup>() is { } group)
                all.Add((group, group.Enabled, group.Alpha, group.Interactable, group.BlocksInput, group.IgnoresGroupsAbove));
        return all.ToHashCode();
    }
}
