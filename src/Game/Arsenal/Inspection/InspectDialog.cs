using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>
/// Shows a weapon from all sides: turning before the camera, in the player's own hands on the range, and in those of his character. The
/// lobby draws it; here stands what is to be known of it.
/// </summary>
public sealed class InspectDialog : BaseViewController
{
    public enum State
    {
        Orbit = 0,
        Range = 1,
        Pinup = 2,
    }

    public LobbyFirstPersonMonitor? lobbyFirstPersonMonitor;

    /// <summary>Areas on which a finger turns the weapon, or the character who holds it.</summary>
    public SceneObject? orbitArea, pinupArea;

    /// <summary>What only guns have.</summary>
    public SceneObject? inspectButton, aimtButton, infoContainer;

    public SceneObject? prevItemButton, nextItemButton;

    public Image? rarityGroup;
    public Label? itemName, itemInfo, rarityText, clipSize, range, power, aim;

    [Inject] private readonly ILocaleService localeService = null!;

    private int[] allItemsId = [];
    private int currentItemId;
    private WeaponUpgradeRecord? weaponUpgradeRecord;
    private State currentState;

    /// <param name="data">The item's id, and those of the list that it stands in.</param>
    public override void InitWithData(object? data)
    {
        if (data is object[] and [int id, int[] list])
            (currentItemId, allItemsId) = (id, list);
        if (DBManager.weaponUpgradeTable.GetRecordByItemId(currentItemId) is not { weaponRecord: { item: { } item } weapon } level)
            return;
        weaponUpgradeRecord = UserDBManager.userInventory.GetCurrentWeaponUpgradeRecord(weapon.id) ?? level;
        prevItemButton.SafeSetActive(Neighbour(-1) is not null);
        nextItemButton.SafeSetActive(Neighbour(1) is not null);
        Describe(item, weapon, weaponUpgradeRecord);
    }

    public void OnOrbitButtonClick() => Enter(State.Orbit);

    public void OnFirstPersonButtonClick() => Enter(State.Range);

    public void OnPinUpButtonClick() => Enter(State.Pinup);

    public void OnGoToPrevItem() => GoTo(Neighbour(-1));

    public void OnGoToNextItem() => GoTo(Neighbour(1));

    public void OnBackClick()
    {
        Dispatch(NotificationType.RemoveWeaponInFirstPersonMainMenu);
        Dispatch(NotificationType.ClearWeaponInOrbit);
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ShowAllScreens);
        Dispatch(NotificationType.ShowAllWidgets);
        Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(LobbyCameraType.LobbyCamera));
        Dispatch(NotificationType.ResetPlayerSkin);
        Dispatch(NotificationType.ArsenalScrollToItem, new NotificationParams(currentItemId));
        CloseItself(instant: true);
    }

    public override void OnShroudClicked() => OnBackClick();

    private void Enter(State state)
    {
        UISoundType.DefaultButtonClick.Play();
        currentState = state;
        ShowWeapon(resetsTurn: true);
    }

    private void ShowWeapon(bool resetsTurn)
    {
        if (weaponUpgradeRecord is not { idItem: var item, weaponRecord: { } weapon } level)
            return;
        var isOnRange = currentState == State.Range;
        if (!isOnRange)
            lobbyFirstPersonMonitor.SafeGetSceneObject().SafeSetActive(false);
        Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(currentState switch
        {
            State.Range => LobbyCameraType.FirstPersonCamera,
            State.Pinup => LobbyCameraType.PinUpCamera,
            _ => LobbyCameraType.OrbitCamera,
        }));
        switch (currentState)
        {
            case State.Orbit:
                Dispatch(NotificationType.CreateWeaponInOrbitMainMenu, new NotificationParams(new object[] { item, resetsTurn, true }));
                break;
            case State.Range:
                Dispatch(NotificationType.CreateWeaponInFirstPersonMainMenu, new NotificationParams(item));
                break;
            case State.Pinup:
                var own = UserDBManager.userWeapons.GetRecordByWeaponId(weapon.id);
                LobbyCharacterModelView.Instance?.SkinnedCharacter?.InitWeapon(level.id, own?.skinId ?? 0, own?.charmId ?? 0, isInHand: true);
                break;
        }
        orbitArea.SafeSetActive(currentState == State.Orbit);
        pinupArea.SafeSetActive(currentState == State.Pinup);
        // Its crosshair looks for the camera, which is on only now.
        lobbyFirstPersonMonitor.SafeGetSceneObject().SafeSetActive(isOnRange);
        inspectButton.SafeSetActive(weapon.WeaponClass != WeaponClass.Knife);
        aimtButton.SafeSetActive(weapon.WeaponClass != WeaponClass.Knife);
    }

    private void Describe(ItemRecord item, WeaponRecord weapon, WeaponUpgradeRecord level)
    {
        var skin = DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(UserDBManager.userWeapons.GetRecordByWeaponId(weapon.id)?.skinId ?? 0)
            ?? DBManager.weaponSkinsTable.GetDefaultSkinByWeaponId(weapon.id);
        var rarity = skin?.item ?? item;
        itemName.Write(WeaponPictures.Name(localeService, item, skin));
        itemInfo.Write(localeService.GetItemDescription(item));
        rarityText.Write(localeService.GetString($"ids_rarity_{(int)rarity.ItemRarity}"));
        var color = RarityColors.Instance.GetColorByType(rarity.ItemRarity);
        rarityText?.Color = color;
        rarityGroup?.Color = color;
        infoContainer.SafeSetActive(weapon.WeaponClass != WeaponClass.Knife);
        clipSize.Write(Number(level.clipSize));
        range.Write(Number(level.firingDistance));
        power.Write(Number(level.Power));
        aim.Write(Number(level.firingDistanceOnAim));
    }

    private static string Number(float number) => number.ToString("0", CultureInfo.InvariantCulture);

    /// <summary>The next one of the list that may be seen; null at its end.</summary>
    private int? Neighbour(int way)
    {
        for (var i = Array.IndexOf(allItemsId, currentItemId) + way; i >= 0 && i < allItemsId.Length; i += way)
            if (DBManager.itemTable.GetRecordById<ItemRecord>(allItemsId[i]) is { isHidden: false })
                return allItemsId[i];
        return null;
    }

    private void GoTo(int? item)
    {
        if (item is not { } next)
            return;
        UISoundType.InspectArsenalItem.Play();
        lobbyFirstPersonMonitor?.DisableAim();
        InitWithData(new object[] { next, allItemsId });
        ShowWeapon(resetsTurn: false);
    }
}
