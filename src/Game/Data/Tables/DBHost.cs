using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>What the tables ask of the program around them.</summary>
public static class DBHost
{
    /// <summary>Decides whether a record is written at once or queued.</summary>
    public static Func<string> ActiveSceneName { get; set; } = () => World.HasCurrent ? World.Current.ActiveScene.Name : "";

    /// <summary>Goes into every integrity hash, so that rows copied from another device don't fit.</summary>
    public static Func<string> DeviceId { get; set; } = () => App.DeviceId;

    /// <summary>Whether the player owns an item.</summary>
    public static Func<int, bool> HasItem { get; set; } = _ => false;
}
