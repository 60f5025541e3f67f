using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Match;

/// <summary>A player in the lobby, as the boot leaves him, who can search for matches.</summary>
internal static class LobbyOf
{
    public static IMatchLauncherService Launcher => App.Instance.Get<IMatchLauncherService>()!;

    public static INetService Rooms => App.Instance.Get<INetService>()!;

    public static ILevelLoaderService Levels => App.Instance.Get<ILevelLoaderService>()!;

    public static DialogsService Views => App.Instance.Get<DialogsService>()!;

    public static void EnterLobby(this PlayerGame game, TestServer server)
    {
        // Here the rooms have another port than the backend, which is connected already.
        PlayerBackend.Address = server.Server.Address;
        game.User.isBattleTutorialFinished = game.User.isMetaTutorialFinished = true;
        game.World.LayViews();
        game.World.LoadScene("Lobby");
        game.Until(() => game.World.ActiveScene.Name == "Lobby");
        // The boot would have taken its sign away.
        game.World.Find("LoadingLogo")?.Destroy();
    }
}
