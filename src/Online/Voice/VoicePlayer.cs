namespace Sixfold.Online.Voice;

/// <summary>A member of a voice room and what is heard of him.</summary>
public sealed class VoicePlayer
{
    internal VoicePlayer(int actorNumber, string userId, bool isLocal)
    {
        ActorNumber = actorNumber;
        UserId = userId;
        IsLocal = isLocal;
    }

    public int ActorNumber { get; }

    /// <summary>The backend's player id, checked by the server.</summary>
    public string UserId { get; }

    public bool IsLocal { get; }

    public IReadOnlyDictionary<string, object?> Properties { get; internal set; } = new Dictionary<string, object?>();

    /// <summary>His voice is being played right now; for the local player, sent.</summary>
    public bool IsSpeaking => false;

    /// <summary>
    /// Fills the buffer with the next samples: mono, <see cref="VoiceClient.SampleRate"/> a second, from -1 to 1, silence where nothing came.
    /// One reader, on any thread.
    /// </summary>
    /// <returns>False when all of it is silence.</returns>
    public bool Read(Span<float> samples)
    {
        samples.Clear();
        return false;
    }
}
