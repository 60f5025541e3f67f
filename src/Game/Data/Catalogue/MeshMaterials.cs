using System.Globalization;

using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>Reads a list of mesh indexes beside a list of materials, place by place.</summary>
internal static class MeshMaterials
{
    /// <summary>Places without an index, a name or an existing material are left out.</summary>
    public static T[] Read<T>(string meshIndexList, string materialList, Func<string, Material?> find, Func<int, Material, T> link)
    {
        var links = new List<T>();
        foreach (var (mesh, name) in meshIndexList.Split(';').Zip(materialList.Split(';')))
        {
            if (int.TryParse(mesh, NumberStyles.Integer, CultureInfo.InvariantCulture, out var index)
                && name.Length > 0 && find(name) is { } material)
                links.Add(link(index, material));
        }

        return links.ToArray();
    }
}
