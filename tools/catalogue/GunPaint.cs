using System.Text;
using System.Text.Json;
using Sixfold.Game.Data;

namespace Sixfold.Catalogue;

/// <summary>Finds out what a paint covers on a gun, by the names of the materials in its model.</summary>
internal static class GunPaint
{
    private const int HeaderLength = 20;

    /// <summary>The materials that a paint consists of.</summary>
    public static IReadOnlyList<string> Parts { get; } = ["Body", "Grip", "Metal", "Accent"];

    public static bool Fits(WeaponClass weapon) => weapon is not (WeaponClass.Knife or WeaponClass.Grenade);

    /// <summary>Materials by the indexes of the model's meshes. Glass and lights stay as they are.</summary>
    /// <returns>Nothing while there is no such model.</returns>
    public static (int Mesh, string Material)[] Cover(string model, string paint)
    {
        if (!File.Exists(model))
            return [];

        var links = new List<(int, string)>();
        using var content = ReadContent(model);
        var materials = content.RootElement.GetProperty("materials");
        var meshes = content.RootElement.GetProperty("meshes");
        var index = 0;
        foreach (var node in content.RootElement.GetProperty("nodes").EnumerateArray())
        {
            if (!node.TryGetProperty("mesh", out var mesh))
                continue;

            // A mesh's materials can only be replaced from the first on, without a gap.
            foreach (var part in meshes[mesh.GetInt32()].GetProperty("primitives").EnumerateArray())
            {
                var slot = materials[part.GetProperty("material").GetInt32()].GetProperty("name").GetString();
                if (PartFor(node.GetProperty("name").GetString(), slot) is not { } cover)
                    break;
                links.Add((index, $"{paint}/{cover}"));
            }

            index++;
        }

        return [.. links];
    }

    // A pistol is mostly slide, a shotgun mostly stock: there the paint must show.
    private static string? PartFor(string? mesh, string? slot) => (mesh, slot) switch
    {
        ("Slide", "Metal") or (_, "Wood") => "Body",
        (_, "Brass") => "Metal",
        _ => Parts.FirstOrDefault(part => part == slot),
    };

    private static JsonDocument ReadContent(string model)
    {
        using var reader = new BinaryReader(File.OpenRead(model), Encoding.UTF8);
        var header = reader.ReadBytes(HeaderLength);
        return JsonDocument.Parse(reader.ReadBytes(BitConverter.ToInt32(header, 12)));
    }
}
