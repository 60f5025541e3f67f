using System.Numerics;

namespace Sixfold.Engine;

/// <summary>The bones' matrices of everyone seen in a frame. All parts of a body, and its shadow, share one set.</summary>
internal sealed class PoseStream
{
    private readonly UniformStream stream = new(SkinnedRenderer.MostBones * 3);
    private readonly Dictionary<(Transform, Rig), int> written = [];

    public void Clear()
    {
        stream.Clear();
        written.Clear();
    }

    /// <summary>Where the matrices lie, for <see cref="Bind"/>.</summary>
    public int PlaceOf(Transform[] bones, Rig rig)
    {
        if (written.TryGetValue((bones[0], rig), out var offset))
            return offset;
        var rows = stream.Take(bones.Length * 3, out offset);
        for (var i = 0; i < bones.Length; i++)
        {
            var m = rig.InverseBinds[i] * bones[i].WorldMatrix;
            rows[i * 3] = new Vector4(m.M11, m.M21, m.M31, m.M41);
            rows[i * 3 + 1] = new Vector4(m.M12, m.M22, m.M32, m.M42);
            rows[i * 3 + 2] = new Vector4(m.M13, m.M23, m.M33, m.M43);
        }
        written.Add((bones[0], rig), offset);
        return offset;
    }

    /// <summary>Three rows for each bone.</summary>
    public ReadOnlySpan<Vector4> At(int offset) => stream.At(offset);

    public void Upload() => stream.Upload();

    public void Bind(int offset) => stream.Bind(ShaderProgram.BonesBlock, offset);
}
