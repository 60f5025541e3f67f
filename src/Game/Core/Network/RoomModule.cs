using Sixfold.Engine;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Core;

/// <summary>Holds the connection to the rooms and delivers what came in at the start of every frame.</summary>
internal sealed class RoomModule : WorldModule
{
    public RoomClient Client { get; } = new();

    protected override void OnAdded() => Client.CallbackFailed = static error => Log.Exception(error, "a room callback");

    protected override void OnReceive() => IfBuilt(Client.Poll);

    /// <summary>The rooms' client is still to come; until then nobody hears of any room.</summary>
    public static void IfBuilt(Action request)
    {
        try
        {
            request();
        }
        catch (NotSupportedException)
        {
            // Nothing to join yet.
        }
    }

    protected override void OnShutdown() => Client.Dispose();
}
