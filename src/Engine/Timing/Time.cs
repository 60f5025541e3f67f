namespace Sixfold.Engine;

/// <summary>The current world's clock, for code that only wants to read it.</summary>
public static class Time
{
    /// <inheritdoc cref="Clock.Now"/>
    public static double Now => World.Current.Clock.Now;

    /// <summary>Seconds of game time from a moment until now; below 0 when it is still to come.</summary>
    public static float Since(double moment) => (float)(Now - moment);

    /// <summary>Seconds of game time from now until a moment.</summary>
    public static float Until(double moment) => (float)(moment - Now);

    /// <inheritdoc cref="Clock.Delta"/>
    public static float Delta => World.Current.Clock.Delta;

    /// <inheritdoc cref="Clock.UnscaledDelta"/>
    public static float UnscaledDelta => World.Current.Clock.UnscaledDelta;

    /// <inheritdoc cref="Clock.RealNow"/>
    public static double RealNow => World.Current.Clock.RealNow;

    /// <inheritdoc cref="Clock.PatientNow"/>
    public static double PatientNow => World.Current.Clock.PatientNow;

    /// <inheritdoc cref="Clock.FixedDelta"/>
    public static float FixedDelta => World.Current.Clock.FixedDelta;

    /// <inheritdoc cref="Clock.FrameCount"/>
    public static long FrameCount => World.Current.Clock.FrameCount;

    /// <inheritdoc cref="Clock.Scale"/>
    public static float Scale
    {
        get => World.Current.Clock.Scale;
        set => World.Current.Clock.Scale = value;
    }
}
