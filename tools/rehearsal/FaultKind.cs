namespace Sixfold.Rehearsal;

public enum FaultKind
{
    /// <summary>More than five seconds on one spot.</summary>
    Stuck,

    /// <summary>More than a second where no fighter can walk.</summary>
    OffGround,

    /// <summary>Dead within a second after appearing.</summary>
    ShortLife,
}
