using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <summary>Talk inside a party or a team. Ids are those of the player backend.</summary>
public interface IVoiceService : IService
{
    /// <summary>
    /// Raised with a player who can be heard now. Raised with null when the room is joined and when another player enters it.
    /// </summary>
    event Action<Speaker?>? SpeakerCreated;

    /// <summary>The server is there, with a microphone or without.</summary>
    event Action? Connected;

    bool IsConnected { get; }

    /// <summary>The player has allowed the game to use this device's microphone.</summary>
    bool IsAuthorizedMicrophonePermission { get; }

    /// <summary>The player's own id; empty while not connected.</summary>
    string GetLocalUserID { get; }

    /// <summary>Leaves the room it is in and joins this one; blank joins the last one again.</summary>
    void ConnectNow(string? roomName);

    /// <summary>The room goes on under another name: a player who is in it, or on his way there, follows.</summary>
    void Follow(string roomName, string newName);

    void Disconnect();

    /// <summary>Null for who isn't in the room.</summary>
    Speaker? FindSpeaker(string? userId);

    /// <summary>
    /// Whether the user isn't heard: because the user's own microphone is off, or because the player silenced the user here. True without a
    /// connection.
    /// </summary>
    /// <param name="userId">Whose voice.</param>
    /// <param name="localValue">The user is the local player.</param>
    bool GetMute(string? userId, out bool localValue);

    /// <summary>
    /// With the player's own id, turns the microphone off or on, which the device remembers. With another id, silences that player on this
    /// device.
    /// </summary>
    void SetMute(string userId, bool muted);
}
