using Sixfold.Engine;
using Sixfold.Online.Voice;

namespace Sixfold.Game.Social;

/// <summary>The voice of a member of the voice room. The local player has one too, which is never played back.</summary>
public sealed class Speaker : Component
{
    /// <summary>Tells the others that a member has turned the microphone off.</summary>
    internal const string MuteProperty = "VCMT";

    public AudioSource? source;

    /// <summary>Null until the speaker is linked to a member.</summary>
    public VoicePlayer? Actor { get; private set; }

    public string UserId => Actor?.UserId ?? "";

    /// <summary>The member is speaking right now.</summary>
    public bool IsPlaying => Actor is { IsSpeaking: true };

    /// <summary>The member's own microphone is off.</summary>
    public bool IsSilent => Actor?.GetProperty(MuteProperty) is true;

    /// <summary>The player has silenced this member on this device.</summary>
    public bool IsMuted { get => source is not { Mute: false }; set => source?.Mute = value; }

    /// <summary>The member's microphone is on, but the player has silenced the member here.</summary>
    public bool IsSilenced => Actor is { IsLocal: false } && IsMuted && !IsSilent;

    public void Link(VoicePlayer actor)
    {
        Actor = actor;
        if (source is null || actor.IsLocal)
            return;
        source.Feed = new Words(actor);
        source.Play();
    }

    private sealed class Words(VoicePlayer player) : ISampleFeed
    {
        public int SampleRate => VoiceClient.SampleRate;

        public void Read(Span<short> into) => player.Read(into);
    }
}
