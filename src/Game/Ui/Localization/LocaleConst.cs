namespace Sixfold.Game.Ui;

/// <summary>Only for whoever builds on the game, which itself uses <c>ILocaleService</c>.</summary>
public static class LocaleConst
{
    public const string AIM_TIME = "ids_aim_time";
}
