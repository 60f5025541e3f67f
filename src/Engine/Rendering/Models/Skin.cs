using System.Numerics;

namespace Sixfold.Engine;

/// <summary>How a mesh hangs on bones.</summary>
/// <param name="Rig">Shared by all meshes of one body.</param>
/// <param name="Reaches">For each bone, the box around the vertices that follow it, in its own space.</param>
/// <param name="Radius">From the first bone to the farthest vertex, in the authored pose.</param>
public sealed record Skin(Rig Rig, Bounds[] Reaches, float Radius);

/// <param name="Joints">The bones, in the order that vertices count them.</param>
/// <param name="InverseBinds">From the mesh's space into each bone's, in the authored pose.</param>
public sealed record Rig(ModelNode[] Joints, Matrix4x4[] InverseBinds);
