using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>A voice in <see cref="TeamVoices"/>.</summary>
public sealed class TeamVoiceRow : DIBehaviour
{
    public Label? speakerName;
    public VoiceSign? sign;

    [Inject] private readonly IVoiceService voiceService = null!;

    private string userId = "";

    public void Init(string name, string userId)
    {
        this.userId = userId;
        speakerName.Write(name);
    }

    public void OnMuteClick()
    {
        UISoundType.DefaultButtonClick.Play();
        voiceService.SetMute(userId, !voiceService.GetMute(userId, out _));
    }

    protected override void OnFrame()
    {
        var speaker = voiceService.FindSpeaker(userId);
        sign?.Show(voiceService.GetMute(userId, out _), speaker is { IsPlaying: true }, speaker is { IsSilenced: true });
    }
}
