namespace Sixfold.Game.Combat;

/// <summary>A task's parameter that other tasks of the same tree may read and write too.</summary>
public abstract class SharedVariable
{
    /// <summary>It belongs to the whole tree. False for a value of this task alone.</summary>
    public bool IsShared { get; internal set; }

    /// <summary>Back to what the tree's file says.</summary>
    internal abstract void Reset();

    /// <summary>Takes a value as the tree's file writes it.</summary>
    internal abstract void Read(string text);
}
