namespace Sixfold.Online.Voice;

/// <summary>Hears what happens to a <see cref="VoiceClient"/>, always from inside <see cref="VoiceClient.Poll"/>.</summary>
public interface IVoiceTarget
{
    /// <summary>Comes whether or not there is a microphone.</summary>
    void OnConnected() { }

    void OnDisconnected(DisconnectCause cause) { }

    void OnJoinedRoom() { }

    /// <summary>Another player came; those already there are in <see cref="VoiceClient.Players"/> when the room is joined.</summary>
    void OnPlayerEntered(VoicePlayer player) { }

    void OnPlayerLeft(VoicePlayer player) { }

    void OnPlayerPropertiesChanged(VoicePlayer player) { }
}
