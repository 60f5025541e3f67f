using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

public sealed class SelectLobbyCameraParams : NotificationParams
{
    public LobbyCameraType Type;
    public object? Data;

    public static SelectLobbyCameraParams Get(LobbyCameraType type, object? data = null) => new() { Type = type, Data = data };
}
