using Sixfold.Online.Rooms;

namespace Sixfold.Online.Voice;

/// <summary>A member of a voice room, and the member's voice.</summary>
public sealed class VoicePlayer
{
    private readonly Player player;
    private readonly VoiceEncoder? own;
    private readonly Lock gate;

    /// <param name="own">The local player's outgoing voice; null for all others.</param>
    /// <param name="gate">Held while the player's properties are changed.</param>
    internal VoicePlayer(Player player, VoiceEncoder? own, Lock gate)
    {
        this.player = player;
        this.own = own;
        this.gate = gate;
        ActorNumber = player.ActorNumber;
    }

    public int ActorNumber { get; }

    /// <summary>The backend's player id, checked by the server.</summary>
    public string UserId => player.UserId;

    public bool IsLocal => player.IsLocal;

    /// <summary>The member's voice comes in right now; for the local player, it goes out.</summary>
    public bool IsSpeaking => own?.IsSpeaking ?? Decoder.IsSpeaking;

    internal VoiceDecoder Decoder { get; } = new();

    /// <summary>What the member last set by <see cref="VoiceClient.SetProperty"/>; null when that never happened.</summary>
    public object? GetProperty(string key)
    {
        lock (gate)
            return player.Properties.GetValueOrDefault(key);
    }

    /// <summary>
    /// Fills the buffer with the next samples: mono, <see cref="VoiceClient.SampleRate"/> a second, silence where nothing came.
    /// One reader, on any thread.
    /// </summary>
    public void Read(Span<short> samples) => Decoder.Read(samples);
}
