namespace Sixfold.Online.Voice;

/// <summary>
/// One player's connection to a voice room. Recording and playing are the caller's: he pushes what the microphone
/// hears and reads what each player says.
/// </summary>
public sealed class VoiceClient(IVoiceTarget target) : IDisposable
{
    /// <summary>Samples a second, in both directions.</summary>
    public const int SampleRate = 24000;

    public bool IsConnected => false;

    public bool IsInRoom => false;

    /// <summary>Null outside a room.</summary>
    public VoicePlayer? LocalPlayer => null;

    /// <summary>In ascending order of actor numbers, the local player included. Empty outside a room.</summary>
    public IReadOnlyList<VoicePlayer> Players => [];

    /// <summary>While false, what the microphone hears is dropped.</summary>
    public bool IsTransmitting { get; set; }

    /// <inheritdoc cref="Rooms.RoomClient.CallbackFailed"/>
    public Action<Exception>? CallbackFailed { get; set; }

    /// <summary>Connects and joins the room, creating it when there is none. An earlier connection ends first, so this may follow <see cref="Disconnect"/> at once.</summary>
    public void Connect(ServerAddress server, Credentials credentials, string appVersion, string room) => throw Missing(target);

    public void Disconnect() => throw Missing(target);

    /// <summary>Delivers what came in. Once a frame.</summary>
    public void Poll() => throw Missing(target);

    /// <summary>Changes a property of the local player that all members can read. The values are those of rooms.</summary>
    public void SetProperty(string key, object? value) => throw Missing(target);

    /// <summary>What the microphone heard: mono, any number of samples, on any one thread.</summary>
    public void PushMicrophone(ReadOnlySpan<float> samples) => throw Missing(target);

    public void Dispose()
    {
    }

    private static NotSupportedException Missing(IVoiceTarget target) => new($"The voice client of {target} can't do this yet.");
}
