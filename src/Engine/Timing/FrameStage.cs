namespace Sixfold.Engine;

/// <summary>The places in a frame where routines and streams are stepped.</summary>
public enum FrameStage
{
    Frame,
    LateFrame,
    FixedStep,
    FrameEnd,
}
