namespace Sixfold.Engine;

/// <summary>Moves animated things once a frame, after the game has decided what they do.</summary>
public sealed class AnimationModule : WorldModule
{
    private readonly List<IAnimated> playing = [];

    internal void Add(IAnimated animated)
    {
        if (!playing.Contains(animated))
            playing.Add(animated);
    }

    internal void Remove(IAnimated animated)
    {
        // Holes are closed after the frame's round, which may be under way.
        var at = playing.IndexOf(animated);
        if (at >= 0)
            playing[at] = null!;
    }

    protected internal override void OnAnimate()
    {
        var seconds = World.Clock.Delta;
        var count = playing.Count;
        for (var i = 0; i < count; i++)
        {
            try
            {
                if (playing[i] is Component { IsDestroyed: false })
                    playing[i].Animate(seconds);
            }
            catch (Exception error)
            {
                Log.Exception(error, $"{playing[i]}");
            }
        }
        var kept = 0;
        for (var i = 0; i < playing.Count; i++)
            if (playing[i] is { } animated)
                playing[kept++] = animated;
        playing.RemoveRange(kept, playing.Count - kept);
    }
}
