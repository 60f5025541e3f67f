namespace Sixfold.Engine;

/// <summary>A component that sets the size or place of its object or of those below it.</summary>
internal interface ILayoutController
{
    /// <summary>Along the axis, 0 for width and 1 for height.</summary>
    void LayOut(int axis);

    /// <summary>True when it sets its own object, which has to come before what it holds.</summary>
    bool SetsItself { get; }
}
