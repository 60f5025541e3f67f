using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A number or colour of a <see cref="UiMaterial"/>.</summary>
public sealed class UiMaterialValue
{
    public string name = "";

    /// <summary>A single number is x.</summary>
    public Vector4 value;
}
