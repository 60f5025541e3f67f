using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Lobby;

/// <summary>A place for the picture of a player who was found for the match.</summary>
public sealed class LobbyMatchSearchAvatarItem : DIBehaviour
{
    public Image? active_bg;
    public Image? avatar;

    private bool is_free = true;
    private MatchLauncherService.SimplePlayer player;

    public bool IsFree => is_free;

    public MatchLauncherService.SimplePlayer Player => player;

    public void Init(MatchLauncherService.SimplePlayer newPlayer)
    {
        (is_free, player) = (false, newPlayer);
        if (avatar.Exists())
            avatar.Sprite = AvatarsData.Instance.GetAvatarById(newPlayer.avatar).icon;
        Show(true);
        if (avatar.Exists())
        {
            avatar.Transform.LocalScale = new(0.5f);
            avatar.Transform.TweenScale(1, 0.3f, Ease.OutBack);
        }
    }

    public void Dispose()
    {
        is_free = true;
        Show(false);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Show(false);
    }

    private void Show(bool isShown)
    {
        active_bg.SafeGetSceneObject().SafeSetActive(isShown);
        avatar.SafeGetSceneObject().SafeSetActive(isShown);
    }
}
