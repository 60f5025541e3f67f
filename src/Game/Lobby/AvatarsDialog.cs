using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The choice of a picture. Its data is the id of the one that the player has.</summary>
public sealed class AvatarsDialog : BaseViewController
{
    public SceneObject? avatarPrefab;
    public Transform? parent;

    [Inject] private readonly IPlayerDataService _playerDataService = null!;
    [Inject] private readonly IPlayFabService playFabService = null!;

    private AvatarItem? selectedAvatar;
    private int currentAvatarID;

    public override void InitWithData(object? data)
    {
        base.InitWithData(data);
        currentAvatarID = data is null ? UserDBManager.user.Current.playerAvatarID : Convert.ToInt32(data);
        parent?.DestroyChildren();
        StartRoutine(FillGrid());
        GiveWayToParty(() => CloseItself(instant: true));
    }

    public override void OnEnter() => OnApplyAvatar();

    public void OnApplyAvatar()
    {
        UISoundType.DefaultButtonClick.Play();
        if (selectedAvatar is { } chosen && chosen.GetId != currentAvatarID)
        {
            _playerDataService.PlayerAvatarID = chosen.GetId;
            playFabService.UpdatePlayerAvatar(chosen.GetId);
        }
        CloseItself(instant: true);
    }

    private IEnumerator FillGrid()
    {
        foreach (var avatar in AvatarsData.Instance.AllAvatars)
        {
            if (avatarPrefab?.Copy(parent).Get<AvatarItem>() is { } cell)
            {
                cell.OnAvatarSelected += OnAvatarSelected;
                cell.Init(avatar.icon, avatar.id, avatar.id == currentAvatarID);
            }
            yield return null;
        }
    }

    private void OnAvatarSelected(AvatarItem item)
    {
        if (item == selectedAvatar)
            return;
        selectedAvatar?.SetSelectedAvatar(false);
        selectedAvatar = item;
    }
}
