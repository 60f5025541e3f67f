using System.Numerics;

namespace Sixfold.Engine;

/// <summary>How a mesh hangs on bones.</summary>
/// <param name="Joints">The bones, in the order that vertices count them.</param>
/// <param name="InverseBinds">From the mesh's space into each bone's, in the authored pose.</param>
/// <param name="Reaches">For each bone, the box around the vertices that follow it, in its own space.</param>
public sealed record Skin(ModelNode[] Joints, Matrix4x4[] InverseBinds, Bounds[] Reaches);
