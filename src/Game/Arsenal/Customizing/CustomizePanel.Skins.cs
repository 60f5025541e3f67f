/*
 * Lists a weapon's paints, lets the player try them on, and buys or equips the chosen one. The
 * list is filled either flat, one tile per step in a routine, or at once in blocks by rank; both
 * hand SetWeaponSkinCallback to what they create. A tap there selects the tile, dispatches the
 * paint to be shown and sets up the apply button, whose work ApplyWeaponSkin does. The selected
 * tile and the worn tile are kept in two shared fields, which must follow every refill of the
 * list.
 */
using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <content>Paints. Their list also shows without the panel, while the weapon turns before the camera.</content>
public sealed partial class CustomizePanel
{
    private const int NoWeapon = -1;

    public WeaponSkinRankItem? skinRankItemPrefab;
    public WeaponSkinItem? skinItemPrefab;

    /// <summary>Stands at the end of the list.</summary>
    public SceneObject? coomingSoonPrefab;

    public SceneObject? skinContainer;

    /// <summary>The list with all that belongs to it.</summary>
    public SceneObject? skinPage;

    public Button? applySkinButton;
    public Label? applySkinPriceText;
    public Image? applySkinPriceIcon;

    private Routine? loadingCoroutine;
    /// <summary>
    /// The weapon whose paints are in the list or on their way into it. It stays set after the
    /// routine ends, which is how a repeated request is recognised.
    /// </summary>
    private int target_idWeapon = NoWeapon;
    /// <summary>
    /// The first is the tile being tried on, the second the one the weapon wears; they are often
    /// the same. Tiles can be destroyed under these fields, hence the Exists checks.
    /// </summary>
    private WeaponSkinItem? selectWeaponSkinItem, equipedWeaponSkinItem;

    /// <summary>Lists a weapon's paints without opening.</summary>
    public void LoadSkins(WeaponUpgradeRecord weapon_upgrade_record)
    {
        App.Inject(this);
        _weapon_upgrade_record = weapon_upgrade_record;
        LoadWeaponSkinItemsWithoutRank();
        ResetWeaponSkin();
        ShowSkins(true);
    }

    public void StopLoadSkins()
    {
        loadingCoroutine?.Stop();
        // Without this, the next request for the same weapon would take a half-filled list for a
        // complete one.
        target_idWeapon = NoWeapon;
    }

    public void ClearSkinItems()
    {
        StopLoadSkins();
        (selectWeaponSkinItem, equipedWeaponSkinItem) = (null, null);
        skinContainer?.Transform.DestroyChildren();
        ShowSkins(false);
    }

    public void LoadWeaponSkinItemsWithoutRank()
    {
        applyAccesButton?.Owner.SetActive(false);
        if (Weapon is not { } weapon || skinContainer is null)
            return;
        // A weapon with no default paint gets only the placeholder tile, and no routine is
        // started.
        if (weapon.defaultSkinItemId <= 0)
        {
            AddComingSoonItem();
            return;
        }
        if (target_idWeapon == weapon.id)
        {
            // The paints are listed already, or are being listed. Only renew them, since the player may have bought the gun meanwhile.
            RenewSkinItems();
            return;
        }
        StopLoadSkins();
        target_idWeapon = weapon.id;
        loadingCoroutine = StartRoutine(ListSkins(skinContainer.Transform, DBManager.weaponSkinsTable.GetRecordsByWeaponId(weapon.id)));
    }

    /// <summary>By the ranks that open them.</summary>
    public void LoadWeaponSkinItems()
    {
        applyAccesButton?.Owner.SetActive(false);
        ClearSkinItems();
        if (Weapon is not { defaultSkinItemId: > 0 } weapon || skinContainer is null || skinRankItemPrefab is null)
            return;
        // Paints that open at ranks 5, 1, 5 make two blocks, rank 1 and then rank 5 with two ids.
        // A paint without an item counts as rank 0.
        foreach (var rank in DBManager.weaponSkinsTable.GetRecordsByWeaponId(weapon.id).GroupBy(static skin => skin.item?.requiredRank ?? 0).OrderBy(static rank => rank.Key))
        {
            var block = skinRankItemPrefab.Copy(skinContainer.Transform);
            block.ClickCallback = SetWeaponSkinCallback;
            block.Init(rank.Key, [.. rank.Select(static skin => skin.id)]);
        }
        // Must come before ChooseWorn, which selects whatever equipedWeaponSkinItem holds.
        FindWorn();
        ChooseWorn();
        ShowSkins(true);
    }

    public void AddComingSoonItem()
    {
        // The copy takes the prefab's exact name below, so this test finds it and a second call
        // adds nothing.
        if (coomingSoonPrefab is null || skinContainer is null || skinContainer.Transform.Children.Any(tile => tile.Owner.Name == coomingSoonPrefab.Name))
            return;
        coomingSoonPrefab.Copy(skinContainer.Transform).Name = coomingSoonPrefab.Name;
    }

    /// <inheritdoc cref="ApplyAccessories"/>
    public void ApplyWeaponSkin()
    {
        // Does nothing when the tile is gone, its paint has no item, or the paint is worn already.
        if (!selectWeaponSkinItem.Exists() || DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(selectWeaponSkinItem.GetSkinId) is not { item: { } item } skin || Equipment.IsWorn(item))
            return;
        if (UserDBManager.userInventory.HasItem(item.id))
            Equip(skin);
        else
            Purchase.Of(item).Start(_player_data_service, () =>
            {
                Equip(skin);
                TellThatItIsBought(item);
            });
    }

    /// <summary>One in each step, so that the weapon keeps turning meanwhile.</summary>
    private IEnumerator ListSkins(Transform list, WeaponSkinRecord[] skins)
    {
        list.DestroyChildren();
        (selectWeaponSkinItem, equipedWeaponSkinItem) = (null, null);
        foreach (var skin in skins)
        {
            // Waits before each tile, the first included, so ten paints take ten steps.
            yield return Wait.FixedStep;
            if (skinItemPrefab is null)
                yield break;
            var tile = skinItemPrefab.Copy(list);
            tile.ClickCallback = SetWeaponSkinCallback;
            tile.Init(skin.id);
            if (!tile.IsEquiped)
                continue;
            equipedWeaponSkinItem = selectWeaponSkinItem = tile;
            tile.SelectItem();
        }
        AddComingSoonItem();
    }

    private void SetWeaponSkinCallback(WeaponSkinItem item)
    {
        // A second tap on the selected tile is ignored, so the preview isn't dispatched again.
        if (item == selectWeaponSkinItem || DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(item.GetSkinId) is not { item: { } paint } skin)
            return;
        if (selectWeaponSkinItem.Exists())
            selectWeaponSkinItem.UnselectItem();
        if (item.IsEquiped)
            equipedWeaponSkinItem = item;
        selectWeaponSkinItem = item;
        item.SelectItem();
        ShowSkin(skin.weaponRecordId, skin.id);
        var (isOwned, hasWeapon) = (UserDBManager.userInventory.HasItem(paint.id), UserDBManager.userWeapons.GetRecordByWeaponId(skin.weaponRecordId) is not null);
        // Buying needs the weapon and the rank: at rank 5 an unowned paint of rank 8 is only
        // previewed, with the button hidden. The same paint, if owned, reaches the next case and
        // can be equipped. Without the weapon both cases fail.
        if (hasWeapon && !isOwned && _player_data_service.Rank >= paint.requiredRank)
            ShowApplySkin(paint.Cost.ToString(CultureInfo.InvariantCulture), ResourcesConfigs.Instance.GetIconByType(paint.MoneyType));
        else if (hasWeapon && isOwned && !item.IsEquiped)
            // A paint of a higher rank can come from a case, and may be used then.
            ShowApplySkin(locale_service.GetString("ids_equip"), null);
        else
            ShowApplySkin("", null);
    }

    /// <summary>
    /// Empty text hides the button. No icon means that the text is a word and not a price, so it is
    /// centred and the icon's parent is hidden.
    /// </summary>
    private void ShowApplySkin(string text, Sprite? icon)
    {
        applySkinButton?.Owner.SetActive(text.Length > 0);
        applySkinPriceText.Write(text);
        applySkinPriceText?.Alignment = icon is null ? TextAlignment.Midline : TextAlignment.MidlineLeft;
        applySkinPriceIcon?.Transform.Parent?.Owner.SetActive(icon is not null);
        applySkinPriceIcon?.Sprite = icon;
    }

    /// <inheritdoc cref="Equip(WeaponRecord, WeaponAccessoriesRecord)"/>
    private void Equip(WeaponSkinRecord skin)
    {
        // Runs before the check below, because after a purchase the panel may be gone or show
        // another weapon. The paint is still applied then, and only the view is left alone.
        Equipment.Paint(skin, net_service);
        if (!this.Exists() || Weapon?.id != skin.weaponRecordId)
            return;
        ShowSkin(skin.weaponRecordId, skin.id);
        ShowApplySkin("", null);
        // The old worn tile is renewed while the field still points to it; only afterwards does
        // the field move to the selected tile.
        if (equipedWeaponSkinItem.Exists())
            equipedWeaponSkinItem.ReInit();
        if (!selectWeaponSkinItem.Exists())
            return;
        selectWeaponSkinItem.ReInit();
        equipedWeaponSkinItem = selectWeaponSkinItem;
    }

    /// <summary>What the weapon wears, in place of what was only tried on.</summary>
    private void ResetWeaponSkin()
    {
        ChooseWorn();
        if (Weapon is not { defaultSkinItemId: > 0 } weapon)
            return;
        var worn = UserDBManager.userWeapons.GetRecordByWeaponId(weapon.id)?.skinId;
        // Falls back to the weapon's default paint when the player has no record of the weapon,
        // and to 0 when there is no default either.
        ShowSkin(weapon.id, worn ?? DBManager.weaponSkinsTable.GetDefaultSkinByWeaponId(weapon.id)?.id ?? 0);
    }

    private void RenewSkinItems()
    {
        foreach (var tile in skinContainer!.GetAllInChildren<WeaponSkinItem>())
            tile.ReInit();
        // Which tile is worn may have changed since the list was filled, so it is looked up anew.
        FindWorn();
    }

    private void FindWorn() => equipedWeaponSkinItem = skinContainer!.GetAllInChildren<WeaponSkinItem>().Find(static tile => tile.IsEquiped);

    private void ChooseWorn()
    {
        ShowApplySkin("", null);
        if (selectWeaponSkinItem.Exists())
            selectWeaponSkinItem.UnselectItem();
        // A destroyed tile is turned into a real null here, since the ?. below tests only for
        // null.
        selectWeaponSkinItem = equipedWeaponSkinItem.Exists() ? equipedWeaponSkinItem : null;
        selectWeaponSkinItem?.SelectItem();
    }

    /// <summary>
    /// The weapon id goes first and the paint id second.
    /// </summary>
    private void ShowSkin(int weapon, int skin) => Dispatch(NotificationType.ChangeViewWeaponSkin, new NotificationParams(new object[] { weapon, skin }));

    private void ShowSkins(bool isShown) => skinPage.SafeSetActive(isShown);
}
