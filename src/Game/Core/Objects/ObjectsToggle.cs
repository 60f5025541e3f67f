using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Hides some objects while it is enabled. Only for whoever builds on the game.</summary>
public sealed class ObjectsToggle : Component
{
    public SceneObject?[] ToggleObjects = [];

    protected override void OnEnable() => SetAll(false);

    protected override void OnDisable() => SetAll(true);

    private void SetAll(bool active)
    {
        foreach (var thing in ToggleObjects)
            thing.SafeSetActive(active);
    }
}
