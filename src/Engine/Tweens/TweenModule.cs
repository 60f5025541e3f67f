namespace Sixfold.Engine;

/// <summary>Steps all tweens after the frame's updates and routines.</summary>
public sealed class TweenModule : WorldModule
{
    private readonly List<Tween> tweens = [];

    public int Count => tweens.Count;

    internal void Add(Tween tween) => tweens.Add(tween);

    internal void StopAll(EngineObject target)
    {
        foreach (var tween in tweens)
            if (tween.IsOf(target))
                tween.Stop();
    }

    protected internal override void OnAnimate()
    {
        // Callbacks may start more; those take their first step in the next frame.
        var count = tweens.Count;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var tween = tweens[i];
            if (tween.IsRunning)
                Advance(tween);
            if (tween.IsRunning)
                tweens[kept++] = tween;
        }
        tweens.RemoveRange(kept, count - kept);
    }

    private void Advance(Tween tween)
    {
        try
        {
            tween.Advance(World.Clock);
        }
        catch (Exception error)
        {
            tween.Stop();
            Log.Exception(error, $"a tween of {tween.Target?.ToString() ?? "a number"}");
        }
    }
}
