using Sixfold.Online.Rooms;

namespace Sixfold.Online.Voice;

/// <summary>Hears what happens to a <see cref="VoiceClient"/>, always from inside <see cref="VoiceClient.Poll"/>.</summary>
public interface IVoiceTarget
{
    /// <summary>Comes whether or not there is a microphone.</summary>
    void OnConnected() { }

    /// <summary>The connection ended, or never came about, without being asked to.</summary>
    void OnDisconnected(DisconnectCause cause) { }

    void OnJoinedRoom() { }

    /// <summary>The server answers, but the room is full or closed. Nothing follows until the next <see cref="VoiceClient.Connect"/>.</summary>
    void OnJoinFailed(JoinError error) { }

    /// <summary>Another player came; those already there are in <see cref="VoiceClient.Players"/> when the room is joined.</summary>
    void OnPlayerEntered(VoicePlayer player) { }

    void OnPlayerLeft(VoicePlayer player) { }
}
