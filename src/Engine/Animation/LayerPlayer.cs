using System.Numerics;

namespace Sixfold.Engine;

/// <summary>One layer of one animator: which state it is in and the pose that comes of it.</summary>
internal sealed class LayerPlayer
{
    private readonly Animator animator;
    private readonly AnimationLayer layer;
    private readonly PartPose[] pose;
    private readonly PartPose[] left;
    private float blendTime, blendLength;
    private float wasWeight;
    private bool isNew = true;

    public LayerPlayer(Animator animator, AnimationLayer layer, int parts)
    {
        (this.animator, this.layer, Weight) = (animator, layer, layer.weight);
        (pose, left, Mask) = (new PartPose[parts], new PartPose[parts], new bool[parts]);
        StateIndex = Math.Max(0, layer.IndexOf(layer.start));
    }

    public AnimationLayer Layer => layer;

    public float Weight { get; set; }

    public int StateIndex { get; private set; }

    public AnimationState? State => layer.states.Count > 0 ? layer.states[StateIndex] : null;

    /// <summary>How often the state has played; 0.5 is its middle, 1.5 that of the second time.</summary>
    public double Progress { get; private set; }

    /// <summary>Which parts it moves.</summary>
    public bool[] Mask { get; }

    /// <summary>0 while the state leaves the layer to those below.</summary>
    public float Presence { get; private set; }

    public ReadOnlySpan<PartPose> Pose => pose;

    /// <summary>How far the root moved in this frame, for root motion.</summary>
    public Vector3 RootStep { get; private set; }

    /// <summary>The next state begins without a blend.</summary>
    public void ForgetPose() => isNew = true;

    public void Enter(int state, float blend, float progress)
    {
        if (!isNew)
            pose.CopyTo(left.AsSpan());
        wasWeight = Presence;
        (StateIndex, Progress, blendTime, blendLength) = (state, progress, 0, isNew ? 0 : blend);
    }

    public void Step(float seconds, float[] values, PartPose[] rest, int rootPart)
    {
        if (State is null)
            return;
        FollowMoves(values);
        var state = State;
        Span<float> weights = stackalloc float[state.blends.Count];
        // How much of the layer its clips take, and how often they play in a second together: so that feet keep up with a speed between theirs.
        var (taken, pace) = (0f, 0f);
        if (state.blends.Count > 0)
            state.Weigh(values, weights);
        for (var i = 0; i < weights.Length; i++)
        {
            if (state.blends[i].Source is not { } source)
                continue;
            taken += weights[i];
            pace += weights[i] * state.blends[i].speed / Math.Max(0.001f, source.Clip.Length);
        }
        pace = taken > 0 ? pace / taken : 1;
        var speed = state.speed * (state.SpeedParameter < 0 ? 1 : values[state.SpeedParameter]);
        var before = Progress;
        Progress = Math.Max(0, Progress + seconds * speed * pace);
        blendTime += seconds;

        var share = blendLength <= 0 ? 1 : Math.Clamp(blendTime / blendLength, 0, 1);
        share = share * share * (3 - 2 * share);
        Presence = wasWeight + (taken - wasWeight) * share;
        if (taken > 0)
            Sample(state, weights, rest, rootPart, before);
        if (share < 1 && wasWeight > 0)
            for (var i = 0; i < pose.Length; i++)
                pose[i] = taken > 0 ? PartPose.Blend(left[i], pose[i], share) : left[i];
        isNew = false;
        // Last, as a mark may put the animator into another state.
        CallMarks(state, weights, before);
    }

    private void FollowMoves(float[] values)
    {
        if (!TryMove(layer.moves, values, isFromAny: true))
            TryMove(State!.moves, values, isFromAny: false);
    }

    private bool TryMove(List<AnimationMove> moves, float[] values, bool isFromAny)
    {
        foreach (var move in moves)
        {
            if (Progress < move.after || !move.Holds(values))
                continue;
            var target = layer.IndexOf(move.to);
            if (isFromAny && target == StateIndex && !move.again)
                continue;
            move.UseTriggers(values, animator.Controller!.parameters);
            Enter(target, move.blend, 0);
            return true;
        }
        return false;
    }

    private void Sample(AnimationState state, Span<float> weights, PartPose[] rest, int rootPart, double before)
    {
        var at = Fraction(state, Progress);
        var so = 0f;
        RootStep = Vector3.Zero;
        for (var b = 0; b < weights.Length; b++)
        {
            if (weights[b] < 0.001f || state.blends[b].Source is not { Tracks: var tracks })
                continue;
            so += weights[b];
            var share = weights[b] / so;
            for (var i = 0; i < pose.Length; i++)
            {
                if (!Mask[i])
                    continue;
                var place = rest[i];
                if (tracks[i] is { } track)
                {
                    if (track.Positions.Length > 0) place.Position = track.Position(at);
                    if (track.Rotations.Length > 0) place.Rotation = track.Rotation(at);
                    if (track.Scales.Length > 0) place.Scale = track.Scale(at);
                }
                pose[i] = share >= 1 ? place : PartPose.Blend(pose[i], place, share);
            }
            if (rootPart >= 0 && tracks[rootPart] is { Positions.Length: > 1 } root)
                RootStep += weights[b] * Travel(root, Fraction(state, before), at);
        }
    }

    private static Vector3 Travel(AnimationTrack root, float from, float to)
    {
        var way = root.Position(to) - root.Position(from);
        // Past the end, the clip begins again where it had come to.
        return to >= from ? way : way + root.Position(1) - root.Position(0);
    }

    private void CallMarks(AnimationState state, ReadOnlySpan<float> weights, double before)
    {
        for (var i = 0; i < state.marks.Count; i++)
            if (IsPassed(state, state.marks[i].time, before))
                state.marks[i].Invoke(animator.Owner);

        // Of blended clips only the strongest speaks, or one step would be heard several times.
        var strongest = 0;
        for (var i = 1; i < weights.Length; i++)
            if (weights[i] > weights[strongest])
                strongest = i;
        if (weights.Length == 0 || state.blends[strongest].Source is not { Clip: var clip })
            return;
        for (var i = 0; i < clip.Marks.Count; i++)
            if (IsPassed(state, clip.Marks[i].Time / Math.Max(0.001f, clip.Length), before))
                animator.OnMark.Invoke(clip.Marks[i].Name);
    }

    private bool IsPassed(AnimationState state, float mark, double before) => state.loops
        ? Math.Ceiling(Progress - mark) > Math.Ceiling(before - mark)
        : before <= mark && mark < Progress;

    private static float Fraction(AnimationState state, double progress) => (float)(state.loops ? progress - Math.Floor(progress) : Math.Min(1, progress));
}
