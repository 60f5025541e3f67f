using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>Shows one thing that a case or the season may bring from near, and leads on to the next of the case.</summary>
public sealed class CaseInspectDialog : BaseViewController
{
    public CaseItemView? itemView;
    public SceneObject? prevItemButton, nextItemButton;

    private CaseInspectData? shown;
    private bool isClosing;

    /// <param name="data">See <see cref="CaseInspectData"/>.</param>
    public override void InitWithData(object? data)
    {
        if (CaseInspectData.Read(data) is not { } asked)
            return;
        shown = asked;
        prevItemButton.SafeSetActive(Neighbour(-1) is not null);
        nextItemButton.SafeSetActive(Neighbour(1) is not null);
        Dispatch(NotificationType.ClearWeaponInOrbit);
        itemView?.Show(asked.Item, asked.Entry?.count ?? asked.Count, asked.Icon);
        ShowInLobby(asked.Item);
    }

    public void OnGoToPrevItem() => GoTo(-1);

    public void OnGoToNextItem() => GoTo(1);

    public void OnClose()
    {
        if (isClosing)
            return;
        isClosing = true;
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ResetPlayerSkin);
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.CaseInspectDialog, false));
        if (shown?.Entry is not null)
            return;
        Dispatch(NotificationType.ShowAllScreens);
        Dispatch(NotificationType.ShowAllWidgets);
        Dispatch(NotificationType.ShowAllDialogs);
        Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(LobbyCameraType.LobbyCamera));
    }

    public override void OnShroudClicked() => OnClose();

    private void GoTo(int way)
    {
        if (isClosing || Neighbour(way) is not { } next)
            return;
        UISoundType.InspectArsenalItem.Play();
        InitWithData(CaseInspectData.OfCase(next, shown!.All)?.Write());
    }

    private ChestItem? Neighbour(int way) => shown is { Entry: { } entry, All: var all }
        ? all.ElementAtOrDefault(Array.FindIndex(all, one => one.itemId == entry.itemId) + way)
        : null;

    /// <summary>The lobby's own stage and fighter show it as well.</summary>
    private void ShowInLobby(ItemRecord item)
    {
        switch (item.ItemType)
        {
            case DBItemType.WeaponUpgrade:
                var weapon = DBManager.weaponUpgradeTable.GetRecordByItemId(item.id)?.idWeapon ?? 0;
                Dispatch(NotificationType.CreateWeaponInOrbitMainMenu, new NotificationParams(new object[] { item.id, true, true, DBManager.weaponSkinsTable.GetDefaultSkinByWeaponId(weapon)?.id ?? -1 }));
                break;
            case DBItemType.WeaponSkin when DBManager.weaponSkinsTable.GetRecordByItemId(item.id) is { weapon: { } painted } skin:
                Dispatch(NotificationType.CreateWeaponInOrbitMainMenu, new NotificationParams(new object[] { painted.idItem, true, true, skin.id }));
                break;
            case DBItemType.WeaponAccessories when DBManager.weaponAccessoriesTable.GetRecordByItemId(item.id) is { typeIndex: (int)WeaponAccessoriesType.Charms }:
                Dispatch(NotificationType.CreateCharmInOrbitMainMenu, new NotificationParams(new object[] { item.id, true, true }));
                break;
            case DBItemType.Skin:
                Dispatch(NotificationType.CreateSkinInOrbitMainMenu, new NotificationParams(new object[] { item.id, true, true, false }));
                break;
            default:
                Dispatch(NotificationType.UpdateRarityFXInOrbit, new NotificationParams(item.ItemRarity));
                break;
        }
    }
}
