using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Social;

namespace Sixfold.Game.Hud;

/// <summary>
/// The players who can be heard in this match, the local one included. They can be silenced here, since the standings have no pointer.
/// </summary>
public sealed class TeamVoices : DIBehaviour
{
    public TeamVoiceRow? row;

    [Inject] private readonly IGameService gameService = null!;
    [Inject] private readonly IVoiceService voiceService = null!;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        var team = gameService.gameMode?.GetOwnerPlayer()?.team;
        foreach (var info in gameService.gameMode?.playerGameInfos ?? [])
            if (info.team == team && !info.IsBot && voiceService.FindSpeaker(info.playfabId) is not null)
                row?.Copy(Transform).Init(info.name ?? "", info.playfabId!);
        Owner.SetActive(Transform.ChildCount > 0);
    }
}
