using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A value that a material or a finish gives to its shader by name.</summary>
public sealed class MaterialValue
{
    public string name = "";

    /// <summary>As many of the four as the shader takes.</summary>
    public Vector4 numbers;

    public Texture? texture;
}
