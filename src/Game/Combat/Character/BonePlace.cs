using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Keeps its object at a bone of the body that others see, whatever that body wears and does, so that shots meet what is drawn.</summary>
public sealed class BonePlace : Component
{
    /// <summary>Metres before and behind the place of a hit in which all of the body lies.</summary>
    private const float Reach = 0.8f;

    /// <summary>Whose bone it is; null for the body that a fighter shows, which a costume replaces.</summary>
    public Animator? body;

    public string bone = "";

    /// <summary>Metres from the bone's joint, along the bone's own axes.</summary>
    public Vector3 offset;

    /// <summary>Turns with the bone, too.</summary>
    public bool turns;

    private AnimatorMonitor? monitor;
    private Animator? known;
    private Transform? joint;

    /// <summary>Whether a shot meets what hangs on the bone before anything else that is drawn of the body.</summary>
    /// <param name="from">Where it enters a hull of the body. Arms may stand out of that.</param>
    /// <param name="way">Where it goes, of length 1.</param>
    public bool IsSeen(Vector3 from, Vector3 way)
    {
        if (joint is null || !known.Exists())
            return false;
        var (distance, first) = (2 * Reach, default(Transform));
        foreach (var piece in known.Owner.GetAllInChildren<SkinnedRenderer>())
            if (piece.IsActiveAndEnabled && piece.TryMeet(from - way * Reach, way, ref distance, out var bone))
                first = bone;
        return first?.IsBelow(joint) is true;
    }

    protected override void OnCreate() => monitor = Owner.GetInParents<AnimatorMonitor>();

    /// <summary>Runs late in the frame, after all that bends the body: what is below a character comes after the character's own parts.</summary>
    protected override void OnLateFrame()
    {
        if ((body ?? monitor?.body) is not { } shown || !shown.Exists())
            return;
        if (shown != known)
            (known, joint) = (shown, shown.Bone(bone));
        if (joint is null)
            return;
        var rotation = joint.Rotation;
        var place = joint.Position + Vector3.Transform(offset, rotation);
        if (turns)
            Transform.SetPlace(place, rotation);
        else
            Transform.Position = place;
    }
}
