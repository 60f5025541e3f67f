namespace Sixfold.Game.Combat;

/// <summary>How a task stands after a step.</summary>
public enum TreeStatus
{
    Success,
    Failure,
    Running,
}
