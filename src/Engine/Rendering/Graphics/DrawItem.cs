using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Triangles with one material, at one place.</summary>
internal struct DrawItem
{
    /// <summary>Null for quads that were made for this frame.</summary>
    public Mesh? Mesh;
    public Material Material;
    public int First, Count;
    public ShaderFeatures Features;

    /// <summary>What the pass may ask for and it goes without.</summary>
    public ShaderFeatures Spared;
    public ObjectRows Rows;
    public Vector4 Rim;
    public Finish? Finish;

    /// <summary>Around what was hidden in the last picture; empty for all else.</summary>
    public Bounds Hidden;

    /// <summary>Offset of its bones' matrices; -1 for rigid things.</summary>
    public int Pose;

    /// <summary>Metres that the wind moves its corners at most.</summary>
    public readonly float WindReach => Features.HasFlag(ShaderFeatures.Wind) ? 0.35f : 0;

    /// <summary>Whether both can be drawn by one call.</summary>
    public readonly bool IsTwinOf(in DrawItem other) =>
        Mesh is not null && Mesh == other.Mesh && First == other.First && Count == other.Count && Material == other.Material && Finish == other.Finish
        && Hidden.IsEmpty == other.Hidden.IsEmpty && Features == other.Features && Spared == other.Spared
        && Pose < 0 && other.Pose < 0 && Rows.IsMirrored == other.Rows.IsMirrored;
}
