using Sixfold.Engine;
using Sixfold.Online.Voice;

namespace Sixfold.Game.Social;

/// <summary>The voice of a member of the voice room, the local player included, who is never played back to himself.</summary>
public sealed class Speaker : Component
{
    /// <summary>A member's own word that he is silent.</summary>
    internal const string MuteProperty = "VCMT";

    public AudioSource? source;

    /// <summary>Null until he is linked.</summary>
    public VoicePlayer? Actor { get; private set; }

    public string UserId => Actor?.UserId ?? "";

    /// <summary>His voice comes in right now; the local player's goes out.</summary>
    public bool IsPlaying => Actor is { IsSpeaking: true };

    /// <summary>He has turned his microphone off.</summary>
    public bool IsSilent => Actor?.GetProperty(MuteProperty) is true;

    /// <summary>Silent on this device.</summary>
    public bool IsMuted { get => source is not { Mute: false }; set => source?.Mute = value; }

    /// <summary>He speaks to others, and the player doesn't hear him.</summary>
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
