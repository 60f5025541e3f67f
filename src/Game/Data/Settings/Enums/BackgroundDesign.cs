namespace Sixfold.Game.Data;

public enum BackgroundDesign
{
    Sand = 0,
    NavyBlue = 1,
    Night = 2,
}
