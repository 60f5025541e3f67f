using Sixfold.Engine;

namespace Sixfold.Game.Core;

public static class EngineObjectExtensions
{
    /// <summary>True for null and for what was destroyed.</summary>
    public static bool IsTrueNull(this EngineObject? obj) => !obj.Exists();

    public static string ToMy(this EngineObject? obj) => obj?.ToString() ?? "";
}
