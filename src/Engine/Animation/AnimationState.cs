using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A clip, or several blended by parameters, and the ways out of it.</summary>
public sealed class AnimationState
{
    public string name = "";

    /// <summary>Empty with <see cref="blends"/>, or for a state that leaves its layer to those below.</summary>
    public string clip = "";

    public float speed = 1;

    /// <summary>A parameter that multiplies the speed.</summary>
    public string speedBy = "";

    public bool loops = true;

    /// <summary>Parameters that place the state among its blends.</summary>
    public string blendX = "";

    public string blendY = "";

    public List<AnimationBlend> blends = [];

    public List<AnimationMove> moves = [];

    public List<AnimationMark> marks = [];

    internal int SpeedParameter { get; private set; } = -1;

    internal int XParameter { get; private set; } = -1;

    internal int YParameter { get; private set; } = -1;

    internal void Prepare(AnimatorController controller)
    {
        if (clip.Length > 0 && blends.Count == 0)
            blends.Add(new AnimationBlend { clip = clip });
        foreach (var blend in blends)
            blend.Source = blend.clip.Length > 0 ? controller.BindClip(blend.clip) : null;
        (SpeedParameter, XParameter, YParameter) = (controller.ParameterIndex(speedBy), controller.ParameterIndex(blendX), controller.ParameterIndex(blendY));
        foreach (var move in moves)
            move.Prepare(controller.parameters);
    }

    /// <summary>How much each blend counts; together 1.</summary>
    internal void Weigh(float[] values, Span<float> weights)
    {
        if (blends.Count == 1)
        {
            weights[0] = 1;
            return;
        }
        var at = new Vector2(XParameter < 0 ? 0 : values[XParameter], YParameter < 0 ? 0 : values[YParameter]);
        var sum = 0f;
        for (var i = 0; i < blends.Count; i++)
        {
            // Falls from 1 at its own place to 0 at each neighbour's.
            var weight = 1f;
            for (var j = 0; j < blends.Count; j++)
            {
                var way = blends[j].at - blends[i].at;
                if (j != i && way != Vector2.Zero)
                    weight = Math.Min(weight, 1 - Vector2.Dot(at - blends[i].at, way) / way.LengthSquared());
            }
            sum += weights[i] = Math.Max(0, weight);
        }
        for (var i = 0; i < blends.Count; i++)
            weights[i] = sum > 0 ? weights[i] / sum : i == 0 ? 1 : 0;
    }
}
