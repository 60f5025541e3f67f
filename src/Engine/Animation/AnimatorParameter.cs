namespace Sixfold.Engine;

public enum ParameterKind
{
    Float,
    Int,
    Bool,

    /// <summary>Back to false as soon as a change of state has used it.</summary>
    Trigger,
}

/// <summary>A value that steers an animator.</summary>
public sealed class AnimatorParameter
{
    public string name = "";

    public ParameterKind kind;

    /// <summary>What it starts with; true is 1.</summary>
    public float value;
}
