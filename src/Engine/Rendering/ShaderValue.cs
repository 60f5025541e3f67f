using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A named value that a shader's own text declares.</summary>
/// <param name="Name">As in the shader.</param>
/// <param name="Size">Numbers it takes: 1 to 4; 0 for a texture.</param>
/// <param name="Default">What a material has that sets nothing.</param>
public readonly record struct ShaderValue(string Name, int Size, Vector4 Default);
