using Sixfold.Game.Core;
using Sixfold.Game.Players;

namespace Sixfold.Game.Lobby;

/// <summary>Shows something that the player has reached or has, and follows its changes.</summary>
public abstract class PlayerFigures : DIBehaviour
{
    [Inject] protected readonly IPlayerDataService playerDataService = null!;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        // Is also called at once.
        playerDataService.playerDataBinding += Show;
    }

    protected override void OnDestroy()
    {
        if (playerDataService is not null)
            playerDataService.playerDataBinding -= Show;
        base.OnDestroy();
    }

    protected abstract void Show();
}
