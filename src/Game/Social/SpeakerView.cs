using Sixfold.Engine;

namespace Sixfold.Game.Social;

/// <summary>Shows over a team mate's head that he is the one who speaks.</summary>
public sealed class SpeakerView : Component
{
    public Speaker? speaker;
    public Renderer? remoteIsTalking;

    protected override void OnLateFrame()
    {
        if (speaker is { Actor: { } actor } && remoteIsTalking is not null)
            remoteIsTalking.Enabled = !actor.IsLocal && speaker.IsPlaying && speaker.Character is { IsDestroyed: false, IsActive: true };
    }
}
