using Sixfold.Engine;

namespace Sixfold.Game.Social;

/// <summary>Whether somebody speaks, could speak, or isn't heard.</summary>
public sealed class VoiceSign : Component
{
    public Image? voiceIcon;
    public Image? muteIcon;

    /// <summary>Shown in place of <see cref="muteIcon"/> when the other player speaks, but was silenced on this device.</summary>
    public Image? silencedIcon;

    /// <summary>Opacity of <see cref="voiceIcon"/> while the other player is silent.</summary>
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
