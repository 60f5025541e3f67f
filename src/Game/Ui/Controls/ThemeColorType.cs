namespace Sixfold.Game.Ui;

/// <summary>A colour of the menu's theme.</summary>
public enum ThemeColorType
{
    Hightlight = 0,
    Mid = 1,
    Shadow = 2,
}
