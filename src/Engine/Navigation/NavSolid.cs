/*
 * Turns the shapes of a collider into points and face lists for the making of ground. Boxes, rods
 * and model hulls each become a convex solid of their own, while loose triangles are gathered and
 * go in together as one that isn't convex. Boxes and rods use face tables made once, so their
 * points must follow the order of those tables.
 */
using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// What the making of ground needs to know of one collider, copied so that another thread can work with it. Faces list the
/// number of corners, then the corners.
/// </summary>
internal sealed record NavSolid(Vector3[] Points, int[] Faces, bool IsConvex, byte Kind)
{
    /// <summary>Kinds below are areas.</summary>
    public const byte Steep = 254, Blocked = 255;

    /// <summary>
    /// Corners run counterclockwise seen from outside: 2, 6, 7, 3 is the top, where bit 1 of each
    /// index is set.
    /// </summary>
    private static readonly int[] BoxFaces =
    [
        4, 2, 6, 7, 3, 4, 0, 1, 5, 4, 4, 0, 4, 6, 2, 4, 1, 3, 7, 5, 4, 0, 2, 3, 1, 4, 4, 5, 7, 6,
    ];

    private static readonly int[] PrismFaces = MakePrism(8);

    public static void Add(Collider collider, List<NavSolid> into)
    {
        var mark = collider.Owner.GetInParents<NavArea>();
        // No mark or a disabled one gives area 0. The clamp keeps areas below Steep and Blocked:
        // 12 becomes 7.
        var kind = mark is { Enabled: true } ? mark.isBlocked ? Blocked : (byte)Math.Clamp(mark.area, 0, 7) : (byte)0;
        var triangles = new List<Vector3>();
        foreach (var shape in collider.Shapes)
        {
            shape.GetPlace(out var position, out var rotation);
            switch (shape)
            {
                case BoxShape box:
                    // A hair less than the box, or it would fill cells that it only borders on.
                    var half = box.Half - Vector3.Min(box.Half / 2, new Vector3(0.002f, 0, 0.002f));
                    var corners = new Vector3[8];
                    // Bits 0, 1 and 2 of i pick the side on x, y and z, as BoxFaces expects: 5
                    // gives (1, -1, 1).
                    for (var i = 0; i < 8; i++)
                        corners[i] = position + Vector3.Transform(half * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i & 4) / 2 - 1), rotation);
                    into.Add(new NavSolid(corners, BoxFaces, true, kind));
                    break;
                case RodShape rod:
                    var ring = new Vector3[16];
                    for (var i = 0; i < 16; i++)
                    {
                        var (sin, cos) = MathF.SinCos(i % 8 * MathF.PI / 4);
                        // The lower ring comes first, then the upper, as MakePrism numbers them.
                        var point = new Vector3(cos * rod.Rounding, (i < 8 ? -1 : 1) * (rod.Reach + rod.Rounding), sin * rod.Rounding);
                        ring[i] = position + Vector3.Transform(point, rotation);
                    }
                    into.Add(new NavSolid(ring, PrismFaces, true, kind));
                    break;
                case TriangleShape triangle:
                    triangles.Add(position + Vector3.Transform(triangle.Corners.A, rotation));
                    triangles.Add(position + Vector3.Transform(triangle.Corners.B, rotation));
                    triangles.Add(position + Vector3.Transform(triangle.Corners.C, rotation));
                    break;
                case HullShape when collider is MeshCollider { Model: { } model }:
                    // These points come from the model, so the collider's matrix places them, not
                    // the shape's position and rotation.
                    var matrix = collider.Transform.WorldMatrix;
                    into.Add(new NavSolid([.. model.Vertices.Select(v => Vector3.Transform(v, matrix))], Triangles(model.Indices), true, kind));
                    break;
            }
        }
        if (triangles.Count > 0)
            into.Add(new NavSolid([.. triangles], Triangles([.. Enumerable.Range(0, triangles.Count)]), false, kind));
    }

    private static int[] Triangles(IReadOnlyList<int> corners)
    {
        // Four entries for each triangle: 6 indices fill 8. One or two indices left over are
        // dropped.
        var faces = new int[corners.Count / 3 * 4];
        for (var i = 0; i < corners.Count / 3; i++)
            (faces[i * 4], faces[i * 4 + 1], faces[i * 4 + 2], faces[i * 4 + 3]) = (3, corners[i * 3], corners[i * 3 + 1], corners[i * 3 + 2]);
        return faces;
    }

    private static int[] MakePrism(int sides)
    {
        var faces = new List<int> { sides };
        for (var i = 0; i < sides; i++)
            faces.Add(i);
        faces.Add(sides);
        // Backwards, so that this end faces outward too.
        for (var i = sides - 1; i >= 0; i--)
            faces.Add(sides + i);
        // The remainder closes the ring: with 8 sides the last face is 7, 15, 8, 0.
        for (var i = 0; i < sides; i++)
            faces.AddRange([4, i, sides + i, sides + (i + 1) % sides, (i + 1) % sides]);
        return [.. faces];
    }
}
