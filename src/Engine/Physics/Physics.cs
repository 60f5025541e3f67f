using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Questions to the solid things of the current world. Masks have a bit for each layer, see <see cref="Content.LayerMask"/>.
/// A cast that begins inside a collider passes it over. Casts into a buffer keep the nearest hits, one for each collider and
/// the nearest first; nothing is allocated.
/// </summary>
public static class Physics
{
    /// <summary>All layers but "IgnoreRays".</summary>
    public const int DefaultMask = ~(1 << 2);

    public const int AllLayers = ~0;

    private static PhysicsModule Module => World.Current.Module<PhysicsModule>();

    /// <summary>The nearest collider along a direction.</summary>
    public static bool RayCast(Vector3 from, Vector3 direction, out RayHit hit, float length = float.PositiveInfinity, int mask = DefaultMask, bool triggers = false) =>
        First(new Cast(from, from, 0, direction, length, mask, triggers), out hit);

    public static int RayCastAll(Vector3 from, Vector3 direction, Span<RayHit> hits, float length = float.PositiveInfinity, int mask = DefaultMask, bool triggers = false) =>
        Module.Casts.Run(new Cast(from, from, 0, direction, length, mask, triggers), hits);

    /// <summary>The first collider between two points.</summary>
    public static bool LineCast(Vector3 from, Vector3 to, out RayHit hit, int mask = DefaultMask, bool triggers = false) =>
        RayCast(from, to - from, out hit, Vector3.Distance(from, to), mask, triggers);

    /// <summary>The first collider that a ball meets on its way.</summary>
    public static bool SphereCast(Vector3 center, float radius, Vector3 direction, out RayHit hit, float length = float.PositiveInfinity, int mask = DefaultMask, bool triggers = false) =>
        First(new Cast(center, center, radius, direction, length, mask, triggers), out hit);

    public static int SphereCastAll(Vector3 center, float radius, Vector3 direction, Span<RayHit> hits, float length = float.PositiveInfinity, int mask = DefaultMask, bool triggers = false) =>
        Module.Casts.Run(new Cast(center, center, radius, direction, length, mask, triggers), hits);

    /// <summary>The colliders that a moving capsule meets; the ends are the centres of its round caps.</summary>
    public static int CapsuleCastAll(Vector3 end, Vector3 otherEnd, float radius, Vector3 direction, Span<RayHit> hits, float length = float.PositiveInfinity, int mask = DefaultMask, bool triggers = false) =>
        Module.Casts.Run(new Cast(end, otherEnd, radius, direction, length, mask, triggers), hits);

    /// <summary>Finds the colliders that touch a ball; returns how many of them fit into the buffer.</summary>
    public static int OverlapSphere(Vector3 center, float radius, Span<Collider?> found, int mask = DefaultMask, bool triggers = false) =>
        Module.Casts.Overlap(center, center, radius, found, mask, triggers);

    public static int OverlapCapsule(Vector3 end, Vector3 otherEnd, float radius, Span<Collider?> found, int mask = DefaultMask, bool triggers = false) =>
        Module.Casts.Overlap(end, otherEnd, radius, found, mask, triggers);

    /// <param name="size">From side to side.</param>
    public static int OverlapBox(Vector3 center, Vector3 size, Quaternion rotation, Span<Collider?> found, int mask = DefaultMask, bool triggers = false) =>
        Module.Casts.Overlap(center, size, rotation, found, mask, triggers);

    private static bool First(in Cast cast, out RayHit hit)
    {
        hit = default;
        return Module.Casts.Run(cast, new Span<RayHit>(ref hit)) > 0;
    }
}
