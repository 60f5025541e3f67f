namespace Sixfold.Engine;

/// <summary>Opacity and input of everything on and below its object. Groups inside each other multiply and must all agree.</summary>
public sealed class CanvasGroup : Component
{
    [Authored] private float alpha = 1;
    [Authored] private bool interactable = true;
    [Authored] private bool blocksInput = true;
    [Authored] private bool ignoresGroupsAbove;

    /// <summary>0 to 1. At 0 it still takes input unless that is switched off too.</summary>
    public float Alpha { get => alpha; set => alpha = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1); }

    /// <summary>False makes every control below look and be dead.</summary>
    public bool Interactable { get => interactable; set => interactable = value; }

    /// <summary>False lets pointers through to what lies behind.</summary>
    public bool BlocksInput { get => blocksInput; set => blocksInput = value; }

    public bool IgnoresGroupsAbove { get => ignoresGroupsAbove; set => ignoresGroupsAbove = value; }

    /// <summary>What all groups on an object and above make of it.</summary>
    public static bool AllowInput(SceneObject thing)
    {
        for (var at = thing; at is not null; at = at.Transform.Parent?.Owner)
        {
            if (at.Get<CanvasGroup>() is not { Enabled: true } group)
                continue;
            if (!group.interactable)
                return false;
            if (group.ignoresGroupsAbove)
                return true;
        }
        return true;
    }
}
