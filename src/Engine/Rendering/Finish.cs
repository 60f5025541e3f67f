using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// The last word on how all materials of a renderer look, whatever shaders they have. Its own shader's file holds
/// <c>void finishSurface(inout Surface s)</c>, called before the light falls on them, and <c>void finishLight(inout Surface s, inout vec3 light)</c>,
/// which may change what light comes from them. Shared by all who use it.
/// </summary>
public sealed class Finish : DataAsset
{
    public Shader? shader;

    /// <summary>For the shader, by name.</summary>
    public List<MaterialValue> values = [];

    private readonly Dictionary<(string, float), Finish> variants = [];

    /// <summary>One of the same look but for one value. All who ask get the same one, so a single call can draw what they put it on.</summary>
    public Finish With(string name, float number) => variants.TryGetValue((name, number), out var known) ? known : variants[(name, number)] = new()
    {
        Name = Name,
        shader = shader,
        values = [.. values.Where(value => value.name != name), new MaterialValue { name = name, numbers = new Vector4(number) }],
    };
}
