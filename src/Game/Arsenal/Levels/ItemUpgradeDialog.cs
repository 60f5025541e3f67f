using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>All levels of a weapon or a piece of armour, of which the player buys one after the other. The lobby shows the weapon.</summary>
public sealed class ItemUpgradeDialog : BaseViewController
{
    public Label? weaponName;
    public UpgradeIndicatorView? upgradeIndicator;
    public ItemUpgradeItem? itemPrefab;
    public SceneObject? container;

    /// <summary>Shows what the lobby has no model of.</summary>
    public Image? itemPicture, itemGlow;

    [Inject] private readonly ILocaleService localeService = null!;

    private readonly List<ItemUpgradeItem> items = [];
    private ItemLevels? levels;

    /// <summary>The card that the player left for this.</summary>
    private object? card;

    /// <param name="data">The item of any level, alone or before what a card of <see cref="InspectDialog"/> shows, to which the way back then leads.</param>
    public override void InitWithData(object? data)
    {
        if (data is object[] and [int below, object shown])
            (data, card) = (below, shown);
        if (data is not int item || ItemLevels.Of(item) is not { } all)
            return;
        levels = all;
        ShowThing(all);
        for (var i = 0; i < all.All.Count; i++)
        {
            if (itemPrefab?.Copy(container?.Transform) is not { } row)
                return;
            row.OnBuySuccess += UpdateUpgradesState;
            items.Add(row);
        }
        ShowLevels(all);
    }

    public void OnBackClick()
    {
        if (card is null)
        {
            Leave();
            return;
        }
        UISoundType.DefaultButtonClick.Play();
        CloseItself(instant: true);
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.InspectDialog, ViewCreationOptions.NoShroud, card));
    }

    public override void OnShroudClicked() => OnBackClick();

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        GiveWayToParty(Leave);
        Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(LobbyCameraType.OrbitCamera));
    }

    /// <summary>Brings back all that the levels have hidden.</summary>
    private void Leave()
    {
        UISoundType.DefaultButtonClick.Play();
        Dispatch(NotificationType.ClearWeaponInOrbit);
        Dispatch(NotificationType.ShowAllScreens);
        Dispatch(NotificationType.ShowAllWidgets);
        Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(LobbyCameraType.LobbyCamera));
        CloseItself(instant: true);
    }

    private void UpdateUpgradesState(int boughtItemId)
    {
        if (levels is not null)
            ShowLevels(levels);
    }

    private void ShowLevels(ItemLevels all)
    {
        upgradeIndicator?.Init(all.Owned + 1, all.All.Count);
        for (var i = 0; i < items.Count; i++)
            items[i].Init(all, i);
    }

    private void ShowThing(ItemLevels all)
    {
        var look = ItemLook.Of(all.Item, localeService);
        weaponName.Write(look.Name);
        var hasModel = all.Item.ItemType == DBItemType.WeaponUpgrade;
        if (hasModel)
            Dispatch(NotificationType.CreateWeaponInOrbitMainMenu, new NotificationParams(new object[] { all.All[Math.Max(all.Owned, 0)].Item.id, true, false }));
        else
            Dispatch(NotificationType.ClearWeaponInOrbit);
        itemPicture.SafeGetSceneObject().SafeSetActive(!hasModel);
        itemPicture?.Sprite = look.Icon;
        itemGlow.SafeGetSceneObject().SafeSetActive(!hasModel);
        itemGlow?.Color = RarityColors.Instance.GetColorByType(look.Rarity).WithAlpha(itemGlow.Color.A);
    }
}
