namespace Sixfold.Game.Ui;

public static class LocaleConst
{
    public const string AIM_TIME = "ids_aim_time";
}
