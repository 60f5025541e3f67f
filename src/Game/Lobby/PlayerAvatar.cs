using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The picture that a player has chosen.</summary>
public sealed class PlayerAvatar : DIBehaviour
{
    public Image? avatar;

    /// <summary>Shows the local player's picture, and follows its changes.</summary>
    public bool isOwn;

    public void SetAvatar(Sprite? picture)
    {
        if (avatar is not null)
            avatar.Sprite = picture;
    }

    public void OpenAvatarsDialog()
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.AvatarsDialog, data: UserDBManager.user.Current.playerAvatarID));
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        if (!isOwn)
            return;
        ShowOwn();
        Subscribe(NotificationType.OnAvatarChanged, (_, _) => ShowOwn());
    }

    private void ShowOwn() => SetAvatar(AvatarsData.Instance.GetAvatarById(UserDBManager.user.Current.playerAvatarID).icon);
}
