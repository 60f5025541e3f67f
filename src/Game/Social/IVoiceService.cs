using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <summary>Talk inside a party or a team. Ids are those of the player backend.</summary>
public interface IVoiceService : IService
{
    /// <summary>Somebody can be heard; or null, when the room is joined and when another player enters it.</summary>
    event Action<Speaker?>? SpeakerCreated;

    /// <summary>The server is there, with a microphone or without.</summary>
    event Action? Connected;

    bool IsConnected { get; }

    /// <summary>The player let himself be heard, on this device.</summary>
    bool IsAuthorizedMicrophonePermission { get; }

    /// <summary>The player's own id; empty while not connected.</summary>
    string GetLocalUserID { get; }

    /// <summary>Leaves the room it is in and joins this one; blank joins the last one again.</summary>
    void ConnectNow(string? roomName);

    void Disconnect();

    /// <summary>Null for who isn't in the room.</summary>
    Speaker? FindSpeaker(string? userId);

    /// <summary>Whether nothing is heard of him: because he wants it, or because he was silenced here. True without a connection.</summary>
    /// <param name="userId">Whose voice.</param>
    /// <param name="localValue">It is the player's own.</param>
    bool GetMute(string? userId, out bool localValue);

    /// <summary>The own id turns the own microphone off or on, which the device remembers; another one silences him on this device.</summary>
    void SetMute(string userId, bool muted);
}
