using Sixfold.Engine;

namespace Sixfold.Game.Social;

/// <summary>Whether somebody speaks, could speak, or isn't heard.</summary>
public sealed class VoiceSign : Component
{
    public Image? voiceIcon;
    public Image? muteIcon;

    /// <summary>In place of <see cref="muteIcon"/> when he speaks, but the player doesn't want to hear him.</summary>
    public Image? silencedIcon;

    /// <summary>Opacity of <see cref="voiceIcon"/> while he is silent.</summary>
    public float chillAlpha = 0.4f;

    public void Show(bool isMuted, bool isPlaying, bool isSilenced)
    {
        if (voiceIcon is null || muteIcon is null)
            return;
        voiceIcon.Enabled = !isMuted;
        muteIcon.Enabled = isMuted && !isSilenced;
        silencedIcon?.Enabled = isMuted && isSilenced;
        voiceIcon.Color = voiceIcon.Color.WithAlpha(isPlaying ? 1 : chillAlpha);
    }
}
