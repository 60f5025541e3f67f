using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// An effect for pictures and texts of the interface: a piece of shader and the numbers it reads. What uses the same material
/// is drawn together.
/// </summary>
public sealed class UiMaterial : DataAsset
{
    /// <summary>
    /// Path of GLSL with the function <c>vec4 effect(vec4 color, vec2 place)</c>; empty is the plain look. The colour is
    /// multiplied by its opacity, the place runs from 0 to 1 over the object's rectangle, <c>seconds</c> is the time, and every
    /// value is declared as <c>uniform vec4</c>.
    /// </summary>
    public string shader = "";

    /// <summary>Numbers by name.</summary>
    public List<UiMaterialValue> values = [];

    /// <summary>One of its own, to change without changing others.</summary>
    public UiMaterial OwnCopy() => new() { Name = Name, shader = shader, values = [.. values.Select(v => new UiMaterialValue { name = v.name, value = v.value })] };

    public void SetNumber(string name, float value) => Set(name, new Vector4(value, 0, 0, 0));

    private void Set(string name, Vector4 value)
    {
        if (Find(name) is not { } known)
            values.Add(known = new UiMaterialValue { name = name });
        known.value = value;
    }

    private UiMaterialValue? Find(string name)
    {
        foreach (var value in values)
            if (value.name == name)
                return value;
        return null;
    }
}
