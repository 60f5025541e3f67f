using Sixfold.Online.Links;
using Sixfold.Online.Wire;

namespace Sixfold.Online.Rooms;

/// <summary>
/// A client's line to the rooms, over the network or within the client. One at a time: a new one opens when the last has ended.
/// </summary>
/// <param name="opening">Called whenever a new line opens.</param>
internal sealed class RoomLine(OnlineService service, Player local, Action opening)
{
    private const string OfflineRegion = "offline";

    private Action? next;
    private Task closing = Task.CompletedTask;
    private bool isUnreported;

    public ClientState State { get; set; }

    /// <summary>Null while disconnected.</summary>
    public ILink? Link { get; private set; }

    public bool IsConnected => State is ClientState.ConnectedToMaster or ClientState.Joining or ClientState.InRoom;

    public bool IsOffline => Link is MemoryLink && State != ClientState.Disconnecting;

    /// <summary>The server is gone, and this client was in a room.</summary>
    public bool HasLostServer => State == ClientState.InRoom && Link is { State: LinkState.Closed, Cause: DisconnectCause.Lost or DisconnectCause.ServerStopped };

    /// <returns>False, without harm, when already connected or connecting.</returns>
    public bool Connect(RoomConnection connection)
    {
        if (State is not (ClientState.Disconnected or ClientState.Disconnecting))
            return false;

        WhenDisconnected(() =>
        {
            // If no server in the settings has this region's name, one of them may still report it when asked.
            var named = connection.Servers.Where(server => server.Region == connection.Region).ToArray();
            var isNamed = connection.Region.Length > 0 && named.Length > 0;
            local.UserId = connection.Credentials.UserId;
            Open(new UdpLink(isNamed ? named : connection.Servers, connection.Credentials, service, connection.AppVersion, isNamed ? "" : connection.Region));
        });
        return true;
    }

    public void GoOffline() => WhenDisconnected(() =>
    {
        Open(new MemoryLink(new RoomHub(new RoomRules(), isOnline: false), local.UserId, OfflineRegion));
        State = ClientState.ConnectedToMaster;
        isUnreported = true;
    });

    /// <summary>Continues with this hub in place of the lost server.</summary>
    public ILink GoOnWith(IHub hub)
    {
        closing = Task.WhenAll(closing, Link!.Close());
        return Link = new MemoryLink(hub, local.UserId, OfflineRegion);
    }

    /// <summary>Ends the line in the next frame. A connect that was waiting is dropped.</summary>
    public void Disconnect()
    {
        next = null;
        if (State != ClientState.Disconnected)
            State = ClientState.Disconnecting;
    }

    /// <returns>True once for each line that has opened.</returns>
    public bool TakeConnected()
    {
        if (State == ClientState.Connecting && Link is { State: LinkState.Open })
        {
            State = ClientState.ConnectedToMaster;
            isUnreported = true;
        }

        if (!isUnreported || !IsConnected)
            return false;

        isUnreported = false;
        return true;
    }

    /// <summary>Tells whether the line has ended, or has to. A connect waits until <see cref="End"/>.</summary>
    /// <returns>Why it has ended; null while it goes on.</returns>
    public DisconnectCause? TakeEnded()
    {
        var cause = State == ClientState.Disconnecting ? DisconnectCause.Requested : Link is { State: LinkState.Closed } ? Link.Cause : (DisconnectCause?)null;
        if (cause is null)
            return null;

        State = ClientState.Disconnecting;
        closing = Task.WhenAll(closing, Link?.Close() ?? Task.CompletedTask);
        Link = null;
        isUnreported = false;
        return cause;
    }

    /// <param name="report">Reports the end. A connect that it asks for replaces one asked for earlier.</param>
    public void End(Action report)
    {
        State = ClientState.Disconnected;
        var following = next;
        next = null;
        report();
        if (State == ClientState.Disconnected)
            following?.Invoke();
    }

    /// <summary>Ends the line at once, and waits a moment for the server to hear of it.</summary>
    public void Dispose()
    {
        State = ClientState.Disconnected;
        Task.WaitAll([closing, Link?.Close() ?? Task.CompletedTask], TimeSpan.FromSeconds(1.5));
        Link = null;
    }

    private void WhenDisconnected(Action action)
    {
        Disconnect();
        if (State == ClientState.Disconnected)
            action();
        else
            next = action;
    }

    private void Open(ILink link)
    {
        Link = link;
        opening();
        State = ClientState.Connecting;
    }
}
