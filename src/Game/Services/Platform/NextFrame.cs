using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Stand-ins answer as a real service would: on the main thread, and never inside the call that asked.</summary>
internal static class NextFrame
{
    public static void Call(Action answer) => Scheduler.After(0, answer);
}
