using Sixfold.Online.Rooms;

namespace Sixfold.Online.Voice;

/// <summary>A member of a voice room and what is heard of him.</summary>
public sealed class VoicePlayer
{
    private readonly Player player;
    private readonly VoiceEncoder? own;

    internal VoicePlayer(Player player, VoiceEncoder? own)
    {
        this.player = player;
        this.own = own;
        ActorNumber = player.ActorNumber;
    }

    public int ActorNumber { get; }

    /// <summary>The backend's player id, checked by the server.</summary>
    public string UserId => player.UserId;

    public bool IsLocal => player.IsLocal;

    public IReadOnlyDictionary<string, object?> Properties => player.Properties;

    /// <summary>His voice comes in right now; for the local player, it goes out.</summary>
    public bool IsSpeaking => own?.IsSpeaking ?? Decoder.IsSpeaking;

    internal VoiceDecoder Decoder { get; } = new();

    /// <summary>
    /// Fills the buffer with the next samples: mono, <see cref="VoiceClient.SampleRate"/> a second, from -1 to 1, silence where nothing came.
    /// One reader, on any thread.
    /// </summary>
    /// <returns>False when all of it is silence.</returns>
    public bool Read(Span<float> samples) => Decoder.Read(samples);
}
