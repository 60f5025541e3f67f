using System.Numerics;
using System.Text.Json.Nodes;
using SharpGLTF.Schema2;

namespace Sixfold.Engine;

internal static class MotionReader
{
    public static AnimationClip Read(Animation source, Dictionary<int, ModelNode> nodes)
    {
        var count = (int)MathF.Round(source.Duration * AnimationClip.Rate) + 1;
        var tracks = new List<AnimationTrack>();
        // A curve with its own copy of the keys finds a moment at once; over the file's it goes through all of them each time.
        foreach (var node in source.Channels.Select(c => c.TargetNode).OfType<Node>().Distinct())
        {
            var position = source.FindTranslationChannel(node)?.GetTranslationSampler()?.CreateCurveSampler(isolateMemory: true);
            var rotation = source.FindRotationChannel(node)?.GetRotationSampler()?.CreateCurveSampler(isolateMemory: true);
            var scale = source.FindScaleChannel(node)?.GetScaleSampler()?.CreateCurveSampler(isolateMemory: true);
            tracks.Add(new AnimationTrack
            {
                Part = nodes[node.LogicalIndex].Name,
                Positions = Sample<Vector3>(position is null ? null : position.GetPoint, count, source.Duration),
                Rotations = Straighten(Sample<Quaternion>(rotation is null ? null : rotation.GetPoint, count, source.Duration)),
                Scales = Sample<Vector3>(scale is null ? null : scale.GetPoint, count, source.Duration),
            });
        }
        return new AnimationClip(source.Name ?? $"Clip{source.LogicalIndex}", source.Duration, [.. tracks], ReadMarks(source));
    }

    private static ClipMark[] ReadMarks(Animation source) =>
        source.Extras?["marks"] is JsonObject marks ? [.. marks.Select(m => new ClipMark(m.Key, (float)m.Value!)).OrderBy(m => m.Time)] : [];

    private static T[] Sample<T>(Func<float, T>? read, int count, float length) where T : struct, IEquatable<T>
    {
        if (read is null)
            return [];
        var values = new T[count];
        for (var i = 0; i < count; i++)
            values[i] = read(count > 1 ? length * i / (count - 1) : 0);
        return Array.TrueForAll(values, v => v.Equals(values[0])) ? [values[0]] : values;
    }

    /// <summary>The same turn can be written with either sign; neighbours need the same.</summary>
    private static Quaternion[] Straighten(Quaternion[] values)
    {
        for (var i = 1; i < values.Length; i++)
            if (Quaternion.Dot(values[i - 1], values[i]) < 0)
                values[i] = -values[i];
        return values;
    }
}
