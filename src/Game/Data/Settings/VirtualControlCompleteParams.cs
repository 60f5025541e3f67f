using System.Text.Json;

namespace Sixfold.Game.Data;

/// <summary>Where the player has put an element. Its members are the keys of the stored layout.</summary>
/// <param name="name">The element's object.</param>
/// <param name="position">From its anchor, in reference pixels.</param>
public record struct VirtualControlCompleteParams(string name, SerializableVector3 position, SerializableVector3 scale, float alpha)
{
    /// <exception cref="KeyNotFoundException">The entry lacks a key.</exception>
    /// <exception cref="InvalidOperationException">A value has the wrong kind.</exception>
    public static VirtualControlCompleteParams GetParamsFromJson(JsonElement node) => new(
        node.GetProperty("name").GetString() ?? "",
        ReadVector(node.GetProperty("position")),
        ReadVector(node.GetProperty("scale")),
        node.GetProperty("alpha").GetSingle());

    private static SerializableVector3 ReadVector(JsonElement node) =>
        new(node.GetProperty("x").GetSingle(), node.GetProperty("y").GetSingle(), node.GetProperty("z").GetSingle());
}
