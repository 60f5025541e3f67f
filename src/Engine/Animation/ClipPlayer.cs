namespace Sixfold.Engine;

/// <summary>Plays clips on its object and what is below it, by name. One at a time.</summary>
public sealed class ClipPlayer : Component, IAnimated
{
    /// <summary>What <see cref="Play()"/> plays.</summary>
    public Clip? clip;

    /// <summary>Found by their name.</summary>
    public List<Clip> clips = [];

    public bool playsOnEnable = true;

    public float speed = 1;

    private readonly Dictionary<Clip, FieldSetter[]> bound = [];
    private readonly Dictionary<string, Clip> named = [];
    private Clip? current;

    public bool IsPlaying { get; private set; }

    /// <summary>Seconds into the clip.</summary>
    public float Position { get; private set; }

    /// <summary>Plays the default clip from its beginning.</summary>
    public bool Play()
    {
        if (clip is null)
            return false;
        Start(clip);
        return true;
    }

    /// <summary>False when it holds no clip of this name.</summary>
    public bool Play(string name)
    {
        if (Find(name) is not { } found)
            return false;
        Start(found);
        return true;
    }

    /// <summary>Leaves everything where it is.</summary>
    public void Stop() => IsPlaying = false;

    /// <summary>Plays at once what is left of the last clip, also when hiding the object stopped it half-way.</summary>
    public void Finish()
    {
        if (current is not { loops: false } playing || Position >= playing.Length)
            return;
        IsPlaying = true;
        ((IAnimated)this).Animate((playing.Length - Position) / speed + 0.001f);
    }

    public void Add(Clip added, string? name = null) => named[name ?? added.Name] = added;

    public Clip? Find(string name)
    {
        if (named.TryGetValue(name, out var added))
            return added;
        foreach (var known in clips)
            if (known.Name == name)
                return known;
        return clip?.Name == name ? clip : null;
    }

    void IAnimated.Animate(float seconds)
    {
        if (!IsPlaying || current is not { } playing)
            return;
        var before = Position;
        Position += seconds * speed;
        var length = playing.Length;
        var isOver = Position >= length;
        if (isOver && playing.loops && length > 0)
            Position %= length;
        else if (isOver)
            (Position, IsPlaying) = (length, false);
        Show(playing, Position);
        // A mark may start another clip; that one is shown from the next frame on.
        foreach (var mark in playing.marks)
        {
            var isPassed = isOver && playing.loops
                ? before <= mark.time || mark.time < Position
                : before <= mark.time && (mark.time < Position || isOver);
            if (isPassed)
                mark.Invoke(Owner);
        }
    }

    protected internal override void OnEnable()
    {
        World.Module<AnimationModule>().Add(this);
        if (playsOnEnable)
            Play();
    }

    protected internal override void OnDisable()
    {
        World.Module<AnimationModule>().Remove(this);
        IsPlaying = false;
    }

    private void Start(Clip started)
    {
        (current, Position, IsPlaying) = (started, 0, true);
        Show(started, 0);
    }

    private void Show(Clip shown, float at)
    {
        if (!bound.TryGetValue(shown, out var setters))
            bound.Add(shown, setters = [.. shown.tracks.Select(Bind)]);
        for (var i = 0; i < setters.Length; i++)
            setters[i].Set(shown.tracks[i].keys.Evaluate(at));
    }

    private FieldSetter Bind(ClipTrack track)
    {
        var target = track.part.Length == 0 ? Owner : Transform.Find(track.part)?.Owner ?? Owner.FindDeep(track.part);
        return new FieldSetter(target ?? throw new ContentException($"{Owner.Name} has no part \"{track.part}\" to animate."), track.field);
    }
}
