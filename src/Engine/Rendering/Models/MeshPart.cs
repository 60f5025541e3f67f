namespace Sixfold.Engine;

/// <summary>The triangles of a mesh that share a material.</summary>
/// <param name="Slot">The material's name in the model, by which it can be replaced.</param>
/// <param name="FirstIndex">Where its corners begin in the mesh's indices.</param>
/// <param name="IndexCount">Three for each triangle.</param>
public sealed record MeshPart(string Slot, int FirstIndex, int IndexCount);
