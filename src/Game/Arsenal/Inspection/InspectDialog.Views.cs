using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;

namespace Sixfold.Game.Arsenal;

/// <content>Where the lobby shows the thing.</content>
public sealed partial class InspectDialog
{
    /// <summary>What has no model is shown by its picture, in the light of its rarity.</summary>
    public Image? picture, pictureLight;

    private void Show(bool resetsTurn)
    {
        if (itemRecord is not { } item)
            return;
        var clothes = Clothes;
        if (weaponUpgradeRecord is { weaponRecord: { } weapon } level)
            ShowWeapon(weapon, level, resetsTurn);
        else
        {
            currentState = State.Orbit;
            lobbyFirstPersonMonitor.SafeGetSceneObject().SafeSetActive(false);
            if (clothes is null)
                ClearStage();
            else
                ShowClothes(clothes, resetsTurn);
        }
        var isOnFighter = currentState == State.Pinup || clothes is { SkinClass: not SkinClass.Gloves };
        orbitArea.SafeSetActive(currentState == State.Orbit && !isOnFighter);
        pinupArea.SafeSetActive(isOnFighter);
        var isFlat = weaponUpgradeRecord is null && clothes is null;
        picture?.Owner.SetActive(isFlat);
        pictureLight?.Owner.SetActive(isFlat);
        picture?.Sprite = ItemPictures.Icon(item);
        pictureLight?.Color = RarityColors.Instance.GetColorByType(item.ItemRarity) with { A = pictureLight.Color.A };
    }

    private void ShowWeapon(WeaponRecord weapon, WeaponUpgradeRecord level, bool resetsTurn)
    {
        var isOnRange = currentState == State.Range;
        if (!isOnRange)
            lobbyFirstPersonMonitor.SafeGetSceneObject().SafeSetActive(false);
        Select(currentState switch
        {
            State.Range => LobbyCameraType.FirstPersonCamera,
            State.Pinup => LobbyCameraType.PinUpCamera,
            _ => LobbyCameraType.OrbitCamera,
        });
        switch (currentState)
        {
            case State.Orbit:
                Dispatch(NotificationType.CreateWeaponInOrbitMainMenu, new NotificationParams(new object[] { level.idItem, resetsTurn, true }));
                break;
            case State.Range:
                Dispatch(NotificationType.CreateWeaponInFirstPersonMainMenu, new NotificationParams(level.idItem));
                break;
            case State.Pinup:
                var own = UserDBManager.userWeapons.GetRecordByWeaponId(weapon.id);
                LobbyCharacterModelView.Instance?.SkinnedCharacter?.InitWeapon(level.id, own?.skinId ?? 0, own?.charmId ?? 0, isInHand: true);
                break;
        }
        // Its crosshair looks for the camera, which is on only now.
        lobbyFirstPersonMonitor.SafeGetSceneObject().SafeSetActive(isOnRange);
        ShowRangeButtons();
    }

    private void ShowClothes(SkinRecord clothes, bool resetsTurn)
    {
        Dispatch(NotificationType.ChangePlayerOrbitCollectionIcon, new NotificationParams(clothes.item?.collectionId ?? 0));
        switch (clothes.SkinClass)
        {
            case SkinClass.Gloves:
                ClearStage();
                break;
            case SkinClass.Masks:
                Select(LobbyCameraType.PlayerOrbitCamera, PlayerOrbitHeightType.Head);
                break;
            case SkinClass.Tshirts:
                Select(LobbyCameraType.PlayerOrbitCamera, PlayerOrbitHeightType.Torse);
                break;
            case SkinClass.Pants:
                Select(LobbyCameraType.PlayerOrbitCamera, PlayerOrbitHeightType.Pants);
                break;
            case SkinClass.Glasses:
                Select(LobbyCameraType.PlayerOrbitCamera, PlayerOrbitHeightType.Head);
                break;
            case SkinClass.Costumes:
                Select(LobbyCameraType.PlayerOrbitCamera, PlayerOrbitHeightType.Full);
                break;
        }
        Dispatch(NotificationType.CreateSkinInOrbitMainMenu, new NotificationParams(new object[] { clothes.item?.id ?? 0, resetsTurn, true, true }));
    }

    private void ClearStage()
    {
        Select(LobbyCameraType.OrbitCamera);
        Dispatch(NotificationType.ClearWeaponInOrbit);
    }

    private void Select(LobbyCameraType camera, object? data = null) => Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(camera, data));
}
