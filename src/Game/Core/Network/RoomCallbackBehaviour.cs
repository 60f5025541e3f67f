using Sixfold.Engine;
using Sixfold.Online;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Core;

/// <summary>Hears what happens in the rooms while it is enabled: override the callbacks that are needed.</summary>
public abstract class RoomCallbackBehaviour : Component, IRoomTarget
{
    /// <inheritdoc cref="IRoomTarget.OnConnectedToMaster"/>
    public virtual void OnConnectedToMaster() { }

    /// <inheritdoc cref="IRoomTarget.OnDisconnected"/>
    public virtual void OnDisconnected(DisconnectCause cause) { }

    /// <inheritdoc cref="IRoomTarget.OnJoinedRoom"/>
    public virtual void OnJoinedRoom() { }

    /// <inheritdoc cref="IRoomTarget.OnCreateRoomFailed"/>
    public virtual void OnCreateRoomFailed(JoinError error, string message) { }

    /// <inheritdoc cref="IRoomTarget.OnJoinRoomFailed"/>
    public virtual void OnJoinRoomFailed(JoinError error, string message) { }

    /// <inheritdoc cref="IRoomTarget.OnJoinRandomFailed"/>
    public virtual void OnJoinRandomFailed(JoinError error, string message) { }

    /// <inheritdoc cref="IRoomTarget.OnLeftRoom"/>
    public virtual void OnLeftRoom() { }

    /// <inheritdoc cref="IRoomTarget.OnPlayerEntered"/>
    public virtual void OnPlayerEntered(Player player) { }

    /// <inheritdoc cref="IRoomTarget.OnPlayerLeft"/>
    public virtual void OnPlayerLeft(Player player) { }

    /// <inheritdoc cref="IRoomTarget.OnMasterSwitched"/>
    public virtual void OnMasterSwitched(Player newMaster) { }

    /// <inheritdoc cref="IRoomTarget.OnRoomPropertiesChanged"/>
    public virtual void OnRoomPropertiesChanged(IReadOnlyDictionary<string, object?> changed) { }

    /// <inheritdoc cref="IRoomTarget.OnPlayerPropertiesChanged"/>
    public virtual void OnPlayerPropertiesChanged(Player player, IReadOnlyDictionary<string, object?> changed) { }

    /// <inheritdoc cref="IRoomTarget.OnEvent"/>
    public virtual void OnEvent(byte code, object? content, Player sender) { }

    protected override void OnEnable() => ListenToRooms();

    protected override void OnDisable() => StopListeningToRooms();

    protected void ListenToRooms() => Network.Client.AddTarget(this);

    protected void StopListeningToRooms() => Network.Client.RemoveTarget(this);
}
