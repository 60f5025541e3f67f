using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Plain meshes made by code.</summary>
public static class Shapes
{
    /// <summary>Centred on its object.</summary>
    public static Mesh Box(Vector3 size)
    {
        var half = size / 2;
        var corners = new Vector3[8];
        for (var i = 0; i < 8; i++)
            corners[i] = half * new Vector3((i & 1) * 2 - 1, ((i >> 1) & 1) * 2 - 1, ((i >> 2) & 1) * 2 - 1);
        int[] indices = [0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5, 0, 1, 5, 0, 5, 4, 2, 6, 7, 2, 7, 3];
        return Mesh.Create("Box", corners, indices);
    }
}
