namespace Sixfold.Game.Core;

/// <summary>Calls back when a time is over, once or again and again. Only for whoever builds on the game, which itself uses <c>Scheduler</c>.</summary>
public interface IDynamicTimer : IDisposable
{
    /// <summary>Seconds left.</summary>
    float CurrentTime { get; }

    void Start(float time, Action callback, bool ignore_timescale = false);

    void StartRepeatly(float time, Action callback, bool ignore_timescale = false);

    void Stop();
}
