using Sixfold.Online.Rooms;

namespace Sixfold.Online.Voice;

/// <summary>A member of a voice room and what is heard of him.</summary>
public sealed class VoicePlayer
{
    private readonly Player player;
    private readonly VoiceEncoder? own;
    private readonly Lock gate;

    /// <param name="own">What the local player says; null for all others.</param>
    /// <param name="gate">Held by whoever changes the player's properties.</param>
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

    /// <summary>His voice comes in right now; for the local player, it goes out.</summary>
    public bool IsSpeaking => own?.IsSpeaking ?? Decoder.IsSpeaking;

    internal VoiceDecoder Decoder { get; } = new();

    /// <summary>What he last set by <see cref="VoiceClient.SetProperty"/>; null when he never did.</summary>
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
