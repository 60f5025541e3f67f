using Sixfold.Engine;

namespace Sixfold.Game.Social;

/// <summary>Lights a sign while somebody speaks.</summary>
public sealed class SpeakerView : Component
{
    /// <summary>Null for a player who can't be heard.</summary>
    public Speaker? speaker;

    public Image? remoteIsTalking;

    protected override void OnFrame() => remoteIsTalking?.Enabled = speaker is { IsDestroyed: false, IsPlaying: true };
}
