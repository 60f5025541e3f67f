namespace Sixfold.Game.Tools;

/// <summary>Writes anything to the log. Only for whoever builds on the game, which itself uses <c>Log</c>.</summary>
public static class NLog
{
    public static void Log(object msg) => Engine.Log.Info($"{msg}");

    public static void Warn(object msg) => Engine.Log.Warning($"{msg}");

    public static void Error(object msg) => Engine.Log.Error($"{msg}");

    public static void Exception(Exception msg) => Engine.Log.Exception(msg, "the game");
}
