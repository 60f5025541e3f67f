using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The player's dog, seen from near.</summary>
public sealed class DogScreen : BaseViewController
{
    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(LobbyCameraType.DogCamera));
    }

    protected override void onClosedInternal()
    {
        Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(LobbyCameraType.LobbyCamera));
        base.onClosedInternal();
    }
}
