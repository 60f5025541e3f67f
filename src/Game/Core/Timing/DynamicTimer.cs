using R3;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <inheritdoc cref="IDynamicTimer"/>
/// <remarks>Only for whoever builds on the game, which itself uses <c>Scheduler</c>.</remarks>
public sealed class DynamicTimer : IDynamicTimer
{
    private Action complete_callback = () => { };
    private float max_timestep;
    private float current_time;
    private bool ignore_timescale;
    private bool repeatly;
    private IDisposable? timer_stream;

    public float CurrentTime => current_time;

    public void Start(float time, Action callback, bool ignore_timescale = false) => Begin(time, callback, ignore_timescale, repeats: false);

    public void StartRepeatly(float time, Action callback, bool ignore_timescale = false)
    {
        max_timestep = time;
        Begin(time, callback, ignore_timescale, repeats: true);
    }

    public void Stop()
    {
        Dispose();
        current_time = 0;
    }

    public void Dispose()
    {
        timer_stream?.Dispose();
        timer_stream = null;
    }

    private void Begin(float time, Action callback, bool ignoresScale, bool repeats)
    {
        Dispose();
        (current_time, complete_callback, ignore_timescale, repeatly) = (time, callback, ignoresScale, repeats);
        timer_stream = Observable.EveryUpdate(World.Current.Streams.Frame).Subscribe(_ => Step());
    }

    private void Step()
    {
        current_time -= ignore_timescale ? Time.UnscaledDelta : Time.Delta;
        if (current_time > 0)
            return;
        if (repeatly)
            current_time = max_timestep;
        else
            Stop();
        complete_callback();
    }
}
