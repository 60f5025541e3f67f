namespace Sixfold.Game.Ui;

/// <summary>Where a bubble hangs: the corner, edge or middle of it that lies at its anchor.</summary>
public enum PivotPosition
{
    Default = 0,
    TopLeft = 1,
    TopCenter = 2,
    TopRight = 3,
    MidLeft = 4,
    MidCenter = 5,
    MidRight = 6,
    BottomLeft = 7,
    BottomCenter = 8,
    BottomRight = 9,
}
