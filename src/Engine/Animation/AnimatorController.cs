namespace Sixfold.Engine;

/// <summary>Which clips a body plays when: parameters, layers, states and the ways between them.</summary>
public sealed class AnimatorController : DataAsset
{
    /// <summary>Where the clips are looked for, by name; the first that has one wins.</summary>
    public List<Model> models = [];

    public List<AnimatorParameter> parameters = [];

    public List<AnimationLayer> layers = [];

    private readonly List<string> parts = [];
    private readonly Dictionary<string, BoundClip> clips = [];

    /// <summary>Names of all parts that any of its clips moves.</summary>
    internal IReadOnlyList<string> Parts => parts;

    protected internal override void OnLoaded()
    {
        try
        {
            foreach (var model in models)
                foreach (var clip in model.Clips)
                    foreach (var track in clip.Tracks)
                        if (!parts.Contains(track.Part))
                            parts.Add(track.Part);
            foreach (var layer in layers)
            {
                foreach (var state in layer.states)
                {
                    state.Prepare(this);
                    CheckTargets(layer, state.moves);
                }
                foreach (var move in layer.moves)
                    move.Prepare(parameters);
                CheckTargets(layer, layer.moves);
                if (layer.start.Length > 0 && layer.IndexOf(layer.start) < 0)
                    throw new ContentException($"there is no state \"{layer.start}\".");
            }
        }
        catch (ContentException error)
        {
            throw new ContentException($"{Path}: {error.Message}", error);
        }
    }

    /// <summary>-1 for an empty name.</summary>
    internal int ParameterIndex(string name)
    {
        var index = name.Length == 0 ? -1 : parameters.FindIndex(p => p.name == name);
        return index >= 0 || name.Length == 0 ? index : throw new ContentException($"there is no parameter \"{name}\".");
    }

    internal BoundClip BindClip(string name)
    {
        if (clips.TryGetValue(name, out var known))
            return known;
        var clip = models.Select(m => m.FindClip(name)).FirstOrDefault(c => c is not null) ?? throw new ContentException($"no model of it has a clip \"{name}\".");
        var tracks = new AnimationTrack?[parts.Count];
        foreach (var track in clip.Tracks)
            tracks[parts.IndexOf(track.Part)] = track;
        return clips[name] = new BoundClip(clip, tracks);
    }

    private static void CheckTargets(AnimationLayer layer, List<AnimationMove> moves)
    {
        foreach (var move in moves)
            if (layer.IndexOf(move.to) < 0)
                throw new ContentException($"there is no state \"{move.to}\".");
    }
}
