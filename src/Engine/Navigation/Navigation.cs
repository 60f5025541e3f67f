using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Questions to the walkable ground of the current world. Area masks have a bit for each <see cref="NavArea"/>.</summary>
public static class Navigation
{
    public const int AllAreas = ~0;

    private static NavModule Module => World.Current.Module<NavModule>();

    /// <summary>The nearest point to stand on; false when there is none within the distance.</summary>
    public static bool Nearest(Vector3 point, float distance, out Vector3 found, int areas = AllAreas) =>
        Module.Nearest(point, distance, areas, out found);

    /// <summary>Fills in the bends of the way, its end included. False when the end can't be reached; the way then leads as near as it can.</summary>
    public static bool FindPath(Vector3 from, Vector3 to, List<Vector3> way, int areas = AllAreas) =>
        Module.FindPath(from, to, way, areas);

    /// <summary>Whether there is a way at all.</summary>
    public static bool IsReachable(Vector3 from, Vector3 to) => Module.IsReachable(from, to);
}
