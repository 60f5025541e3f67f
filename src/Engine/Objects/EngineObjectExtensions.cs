using System.Diagnostics.CodeAnalysis;

namespace Sixfold.Engine;

public static class EngineObjectExtensions
{
    /// <summary>The one test for "is there": false for null and for what was destroyed.</summary>
    public static bool Exists([NotNullWhen(true)] this EngineObject? thing) => thing is { IsDestroyed: false };
}
