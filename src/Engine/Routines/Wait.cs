namespace Sixfold.Engine;

/// <summary>
/// What a routine yields to wait for. Yielding null waits for the next frame, an iterator runs it to its end, another
/// routine waits until that ended. Every wait lasts at least into the next frame.
/// </summary>
public abstract class Wait
{
    private static readonly Dictionary<(float Seconds, bool IsReal), SecondsWait> KnownSeconds = [];
    private static readonly Lock KnownGate = new();

    /// <summary>Asked once per frame; the routine goes on in the first frame that answers false.</summary>
    public abstract bool KeepWaiting { get; }

    /// <summary>Layout is settled and the picture is there.</summary>
    public static Wait FrameEnd { get; } = new StageWait(FrameStage.FrameEnd);

    public static Wait FixedStep { get; } = new StageWait(FrameStage.FixedStep);

    /// <summary>Seconds of game time.</summary>
    public static Wait Seconds(float seconds) => ForSeconds(seconds, isReal: false);

    /// <summary>Seconds that pass also at time scale 0.</summary>
    public static Wait RealSeconds(float seconds) => ForSeconds(seconds, isReal: true);

    public static Wait Until(Func<bool> condition) => new ConditionWait(condition, goesOnWhen: true);

    public static Wait While(Func<bool> condition) => new ConditionWait(condition, goesOnWhen: false);

    /// <summary>The same for all who wait as long, so that waiting again and again makes no garbage.</summary>
    private static SecondsWait ForSeconds(float seconds, bool isReal)
    {
        lock (KnownGate)
        {
            if (KnownSeconds.TryGetValue((seconds, isReal), out var known))
                return known;
            var made = new SecondsWait(seconds, isReal);
            if (KnownSeconds.Count < 1000)
                KnownSeconds.Add((seconds, isReal), made);
            return made;
        }
    }

    internal sealed class StageWait(FrameStage stage) : Wait
    {
        public FrameStage Stage => stage;

        public override bool KeepWaiting => false;
    }

    /// <summary>Holds only the length; the routine keeps its own end, so one object serves many.</summary>
    internal sealed class SecondsWait(float length, bool isReal) : Wait
    {
        public float Length => length;

        public bool IsReal => isReal;

        public override bool KeepWaiting => false;
    }

    private sealed class ConditionWait(Func<bool> condition, bool goesOnWhen) : Wait
    {
        public override bool KeepWaiting => condition() != goesOnWhen;
    }
}
