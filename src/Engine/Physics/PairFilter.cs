using Jitter2.Collision;

namespace Sixfold.Engine;

/// <summary>Says which things can touch at all.</summary>
internal sealed class PairFilter : IBroadPhaseFilter
{
    public bool Filter(IDynamicTreeProxy proxyA, IDynamicTreeProxy proxyB)
    {
        var first = proxyA as ColliderShape;
        var second = proxyB as ColliderShape;
        if (first is not null && IsOpen(first.Collider) || second is not null && IsOpen(second.Collider))
            return false;
        if (first?.Collider.Body is { } body && second?.Collider.Body is { } other)
            return !body.Joined.Contains(other);
        // Things that a character carries don't push that character.
        if (first is null || second is null)
            return (first ?? second)?.Collider.Carrier is null;
        return true;
    }

    /// <summary>Triggers let all through, and what hangs on a character is there for rays only.</summary>
    private static bool IsOpen(Collider collider) => collider.IsTrigger || (collider.Carrier is not null && collider.Body is null);
}
