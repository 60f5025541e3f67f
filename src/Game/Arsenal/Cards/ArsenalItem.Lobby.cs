using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

public abstract partial class ArsenalItem
{
    /// <summary>Puts the weapon into the hands of the fighter in the lobby; with a <see cref="CustomCheckbox"/>.</summary>
    public Toggle? drawInLobbyToggle;

    /// <summary>A <see cref="PopupController"/>.</summary>
    public SceneObject? lobbyEquipPopup;

    public SceneObject? equipPopupPosition;

    private PopupController? currentEquipPopup;

    private WeaponUpgradeRecord? Level => ItemRecord is { ItemType: DBItemType.WeaponUpgrade } item ? DBManager.weaponUpgradeTable.GetRecordByItemId(item.id) : null;

    /// <summary>The class of the weapon that the fighter in the lobby holds; <see cref="WeaponClass.Count"/> when none was chosen.</summary>
    public static WeaponClass GetLastEquippedLobby() =>
        DBManager.weaponTable.GetRecordById<WeaponRecord>(UserDBManager.user.Current.idWeaponLobbyDraw)?.WeaponClass ?? WeaponClass.Count;

    public void SaveLobbyDrawItem()
    {
        var user = UserDBManager.user.Current;
        if (Level is not { idWeapon: var weapon } || user.idWeaponLobbyDraw == weapon)
            return;
        user.idWeaponLobbyDraw = weapon;
        user.Save();
        Dispatch(NotificationType.OnEquipToLobbyDraw);
    }

    /// <summary>For the toggle.</summary>
    public void UpdateLobbyToggle(bool value) => ReloadToggleLobby(value);

    /// <summary>When another weapon takes the place of the one that the fighter in the lobby holds, the fighter takes the new one.</summary>
    public void UpdateLobbyEquip()
    {
        if (Level?.weaponRecord is { } weapon && weapon.WeaponClass == GetLastEquippedLobby())
            ReloadToggleLobby(true);
    }

    /// <summary>Shows whether this is the weapon in the fighter's hands. Only what the player takes along can be.</summary>
    /// <param name="value">It shall be from now on.</param>
    public void ReloadToggleLobby(bool value)
    {
        if (Level is not { weaponRecord: { } weapon } || !Owner.IsActiveInHierarchy)
        {
            drawInLobbyToggle.SafeGetSceneObject().SafeSetActive(false);
            return;
        }
        if (value)
            SaveLobbyDrawItem();
        if (drawInLobbyToggle is null)
            return;
        var user = UserDBManager.user.Current;
        var taken = DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(user.GetIdWeaponUpgradeBySlot(weapon.idWeaponClass));
        drawInLobbyToggle.Owner.SetActive(
            weapon.WeaponClass is not (WeaponClass.Pistol or WeaponClass.Knife or WeaponClass.Grenade) && IsOwned && (taken is null || taken.idWeapon == weapon.id));
        drawInLobbyToggle.SetWithoutEvent(user.idWeaponLobbyDraw == weapon.id);
    }

    private void ShowEquipPopup()
    {
        UISoundType.DefaultButtonClick.Play();
        if (currentEquipPopup.Exists() || lobbyEquipPopup is null || equipPopupPosition is null)
            return;
        currentEquipPopup = lobbyEquipPopup.Copy(equipPopupPosition.Transform).Get<PopupController>();
        var text = localeService.Format("ids_lobby_weapon_equipped", Face.itemName?.Text);
        currentEquipPopup?.Init(text, icon: null, PivotPosition.BottomCenter, isDestroyAfterHide: true);
        currentEquipPopup?.Show();
    }
}
