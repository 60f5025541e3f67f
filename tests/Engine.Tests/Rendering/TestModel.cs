/*
 * Builds two binary glTF files in memory, so that tests need no model files on disk. Glb and Sign
 * each lay out corners and indices in one byte array, describe it by a JSON text with byte
 * offsets, and hand both to Pack, which frames them as a .glb. The offsets in the JSON are written
 * by hand for the most part, so array and text must be changed together.
 */
using System.Text;

namespace Sixfold.Engine.Tests;

/// <summary>
/// A small .glb: Body, Hips (1 m up) and Arm (1 m to the right) with a square of two triangles, one of "Paint", one of "Steel",
/// and a hidden Hat.
/// "Wave" lifts the arm by 2 m in a second and marks its "Begin" and "Top", "Walk" moves the hips 2 m ahead.
/// </summary>
internal static class TestModel
{
    public static byte[] Glb()
    {
        // The order is fixed by the byte offsets in the JSON. These are 26 floats of 4 bytes, 104
        // in all, and the indices follow from there: a number put in between moves all that comes
        // after it.
        float[] numbers =
        [
            0, 0, 0, 1, 0, 0, 1, 1, 0, 0, 1, 0, // corners, at byte 0
            0, 1, // times, at 48
            1, 0, 0, 1, 2, 0, // arm, at 56
            0, 1, 0, 0, 1, -2, // hips, at 80
        ];
        var data = new byte[116];
        Buffer.BlockCopy(numbers, 0, data, 0, 104);
        // Six indices of 2 bytes make two triangles. Accessor 1 reads the first three for "Paint",
        // accessor 2 starts 6 bytes later and reads 0, 2, 3 for "Steel".
        Buffer.BlockCopy(new ushort[] { 0, 1, 2, 0, 2, 3 }, 0, data, 104, 12);
        // Arm and Hat share the one mesh. The marks of "Wave" stand out of order in time, "Top" at
        // 0.9 before "Begin" at 0, so a reader can't rely on the order in the file.
        const string json = """
            {
              "asset": { "version": "2.0" }, "scene": 0, "scenes": [{ "nodes": [0] }],
              "buffers": [{ "byteLength": 116 }],
              "bufferViews": [{ "buffer": 0, "byteLength": 104 }, { "buffer": 0, "byteOffset": 104, "byteLength": 12 }],
              "accessors": [
                { "bufferView": 0, "componentType": 5126, "count": 4, "type": "VEC3", "min": [0, 0, 0], "max": [1, 1, 0] },
                { "bufferView": 1, "componentType": 5123, "count": 3, "type": "SCALAR" },
                { "bufferView": 1, "byteOffset": 6, "componentType": 5123, "count": 3, "type": "SCALAR" },
                { "bufferView": 0, "byteOffset": 48, "componentType": 5126, "count": 2, "type": "SCALAR", "min": [0], "max": [1] },
                { "bufferView": 0, "byteOffset": 56, "componentType": 5126, "count": 2, "type": "VEC3" },
                { "bufferView": 0, "byteOffset": 80, "componentType": 5126, "count": 2, "type": "VEC3" }],
              "materials": [
                { "name": "Paint", "pbrMetallicRoughness": { "baseColorFactor": [1, 0, 0, 1], "metallicFactor": 0 } },
                { "name": "Steel", "pbrMetallicRoughness": { "metallicFactor": 1, "roughnessFactor": 0.3 } }],
              "meshes": [{ "name": "Square", "primitives": [
                { "attributes": { "POSITION": 0 }, "indices": 1, "material": 0 },
                { "attributes": { "POSITION": 0 }, "indices": 2, "material": 1 }] }],
              "nodes": [
                { "name": "Body", "children": [1] },
                { "name": "Hips", "translation": [0, 1, 0], "children": [2, 3] },
                { "name": "Arm", "translation": [1, 0, 0], "mesh": 0 },
                { "name": "Hat", "translation": [0, 9, 0], "mesh": 0, "extras": { "hidden": true } }],
              "animations": [
                { "name": "Wave", "extras": { "marks": { "Top": 0.9, "Begin": 0 } }, "samplers": [{ "input": 3, "output": 4 }], "channels": [{ "sampler": 0, "target": { "node": 2, "path": "translation" } }] },
                { "name": "Walk", "samplers": [{ "input": 3, "output": 5 }], "channels": [{ "sampler": 0, "target": { "node": 1, "path": "translation" } }] }]
            }
            """;
        return Pack(json, data);
    }

    /// <summary>A square metre of "Front", one centimetre before one of "Back" that is hardly larger. From afar, a grain behind them is left out.</summary>
    public static byte[] Sign()
    {
        // An even number keeps the data a multiple of 4 bytes long, which a .glb chunk needs and
        // Pack doesn't see to. 200 give 612 indices and 132 + 1224 = 1356 bytes; 201 would give
        // 1362.
        const int grains = 200;
        // Eleven corners of 12 bytes make the 132 that the JSON names as the start of the indices.
        // Corners 0 to 3 are the back, 4 to 7 the front, 8 to 10 the grain, a triangle with sides
        // of a millimetre.
        float[] corners =
        [
            -0.5f, -0.5f, 0, 0.5f, -0.5f, 0, 0.5f, 0.5f, 0, -0.5f, 0.5f, 0,
            -0.499f, -0.499f, 0.01f, 0.499f, -0.499f, 0.01f, 0.499f, 0.499f, 0.01f, -0.499f, 0.499f, 0.01f,
            0.001f, 0.001f, -0.1f, 0.002f, 0.001f, -0.1f, 0.001f, 0.002f, -0.1f,
        ];
        // The front's six indices come first, so the back starts at byte 12. The grain is the same
        // triangle 200 times over and belongs to "Back", which has 606 indices with it.
        ushort[] indices = [4, 5, 6, 4, 6, 7, 0, 1, 2, 0, 2, 3, .. Enumerable.Repeat<ushort[]>([8, 9, 10], grains).SelectMany(static grain => grain)];
        var data = new byte[corners.Length * 4 + indices.Length * 2];
        Buffer.BlockCopy(corners, 0, data, 0, corners.Length * 4);
        Buffer.BlockCopy(indices, 0, data, corners.Length * 4, indices.Length * 2);
        return Pack($$"""
            {
              "asset": { "version": "2.0" }, "scene": 0, "scenes": [{ "nodes": [0] }], "nodes": [{ "name": "Sign", "mesh": 0 }],
              "buffers": [{ "byteLength": {{data.Length}} }],
              "bufferViews": [{ "buffer": 0, "byteLength": 132 }, { "buffer": 0, "byteOffset": 132, "byteLength": {{data.Length - 132}} }],
              "accessors": [
                { "bufferView": 0, "componentType": 5126, "count": 11, "type": "VEC3", "min": [-0.5, -0.5, -0.1], "max": [0.5, 0.5, 0.01] },
                { "bufferView": 1, "componentType": 5123, "count": 6, "type": "SCALAR" },
                { "bufferView": 1, "byteOffset": 12, "componentType": 5123, "count": {{6 + grains * 3}}, "type": "SCALAR" }],
              "materials": [{ "name": "Front" }, { "name": "Back" }],
              "meshes": [{ "name": "Sign", "primitives": [
                { "attributes": { "POSITION": 0 }, "indices": 1, "material": 0 },
                { "attributes": { "POSITION": 0 }, "indices": 2, "material": 1 }] }]
            }
            """, data);
    }

    /// <summary>
    /// Writes the header of 12 bytes, then the JSON and the binary chunk, each with 8 bytes of
    /// length and type before it. BinaryWriter puts the low byte first, as the format asks.
    /// </summary>
    private static byte[] Pack(string json, byte[] data)
    {
        // Blanks fill the JSON up to a multiple of 4, so 1001 characters become 1004. Characters
        // are counted, not bytes, so the text must be plain ASCII.
        var text = Encoding.UTF8.GetBytes(json.PadRight((json.Length + 3) / 4 * 4));
        using var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write(0x46546C67);
        writer.Write(2);
        writer.Write(12 + 8 + text.Length + 8 + data.Length);
        writer.Write(text.Length);
        writer.Write(0x4E4F534A);
        writer.Write(text);
        writer.Write(data.Length);
        writer.Write(0x004E4942);
        writer.Write(data);
        writer.Flush();
        return file.ToArray();
    }
}
