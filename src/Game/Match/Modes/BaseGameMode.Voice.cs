using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Social;

namespace Sixfold.Game.Match;

// Players talk within their team, and each voice comes from the speaker's fighter.
public abstract partial class BaseGameMode
{
    /// <summary>Joins the team's voice room, except in the first training, where the player is alone.</summary>
    private void JoinTalk(int team)
    {
        if (!UserDBManager.user.Current.isBattleTutorialFinished)
            return;
        voiceService.SpeakerCreated -= OnSpeakerCreated;
        voiceService.SpeakerCreated += OnSpeakerCreated;
        voiceService.ConnectNow($"{Room?.Name}_{team}");
    }

    private void LeaveTalk()
    {
        voiceService.SpeakerCreated -= OnSpeakerCreated;
        voiceService.Disconnect();
    }

    private void OnSpeakerCreated(Speaker? speaker)
    {
        if (speaker is not null)
            StartRoutine(WaitForCharacter(speaker));
    }

    private IEnumerator WaitForCharacter(Speaker speaker)
    {
        while (speaker.Exists())
        {
            if (GetPlayerGameInfoByPlayfabId(speaker.UserId) is { IsBot: false } info && info.GetPhotonView() is { IsReady: true, Owner.IsActive: true } view)
            {
                view.Get<LocalPlayer>()?.TakeVoice(speaker.UserId);
                yield break;
            }
            yield return null;
        }
    }
}
