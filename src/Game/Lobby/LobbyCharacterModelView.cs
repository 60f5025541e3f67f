using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

/// <summary>The player's character as he stands in the lobby.</summary>
public sealed class LobbyCharacterModelView : DIBehaviour
{
    private static readonly PerWorld<LobbyCharacterModelView?> instance = new();

    public static LobbyCharacterModelView? Instance { get => instance.Value; private set => instance.Value = value; }

    /// <summary>Takes him out of sight before the lobby's scene goes. Nothing while there is none.</summary>
    public static void HideCharacter() => Instance?.Owner.SetActive(false);

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Instance = this;
    }

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
        base.OnDestroy();
    }
}
