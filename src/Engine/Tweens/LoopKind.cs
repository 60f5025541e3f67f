namespace Sixfold.Engine;

public enum LoopKind
{
    /// <summary>Each round begins where the first did.</summary>
    Restart,

    /// <summary>There and back again; each way counts as a round.</summary>
    BackAndForth,

    /// <summary>Each round begins where the last one ended.</summary>
    Add,
}
