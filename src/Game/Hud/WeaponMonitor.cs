/*
 * Shows the held item whose UIMonitorID matches m_ID, with its picture, rounds and reload
 * progress. OnAttachCharacter clears the display and fills it for an item already in hand; after
 * that, the events hooked up in Listen keep it current. OnEquipItem chooses the layout, while
 * ShowLoaded and ShowReserve write the counts and remember them. PoolUpdate runs apart from the
 * events and uses the remembered counts for the sign of no bullets, besides moving the reload
 * indicator and the trailing bar.
 */
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>The weapon in hand, its rounds, and how far a reload is.</summary>
public sealed class WeaponMonitor : CharacterMonitor
{
    /// <summary>How fast the second bar follows, a second.</summary>
    private const float Lag = 3;

    /// <summary>Which items it shows, by their <see cref="Item.UIMonitorID"/>.</summary>
    public int m_ID;

    /// <summary>Hidden while the hands are empty.</summary>
    public SceneObject? m_Content;

    /// <summary>Holds all that tells of rounds.</summary>
    public SceneObject? m_CountParent;

    /// <summary>The only number of what has no magazine.</summary>
    public Label? m_PrimaryCount;

    public Label? m_LoadedCount;

    /// <summary>Played with each shot.</summary>
    public ClipPlayer? _loadedTextAnimation;

    public Label? m_UnloadedCount;
    public Image? _slider;

    /// <summary>Lies behind the bar.</summary>
    public Image? _followBar;

    public Color _defaultColor = Color.White;

    /// <summary>While the player's bought bullets are fired.</summary>
    public Color _premiumColor = Color.White;

    public SceneObject? _reloadIndicator;
    public Image? _reloadIndicatorImage;
    public Image? _weaponGlow;
    public Image? _weaponIcon;
    public SceneObject? _textNoBulletsLeft;

    private Inventory? inventory;
    private Health? _characterHealth;
    private Reload? reload;
    private Item? m_EquippedItem;
    /// <summary>
    /// Null while nothing is shown or the item uses up nothing. Events about rounds are compared
    /// with it, so then they are ignored.
    /// </summary>
    private ItemType? m_ConsumableItemType;
    /// <summary>
    /// The counts last shown. They outlive ResetMonitor, but aren't used while the type above is
    /// null.
    /// </summary>
    private int _loadBullets, _unLoadBullets;

    protected override void OnAttachCharacter(SceneObject? character)
    {
        // Comes first because OnEquipItem ignores items of other monitors, which would leave the
        // former character's weapon on show.
        ResetMonitor();
        (inventory, _characterHealth) = (character?.Get<Inventory>(), character?.Get<Health>());
        reload = character?.Get<CharacterLocomotion>()?.GetAbility<Reload>();
        // An item that was in hand before the monitor began to listen sends no new event, so
        // equipping is played through here.
        if (inventory?.Held is { } held)
            OnEquipItem(held, 0);
    }

    protected override void PoolUpdate()
    {
        var progress = reload is { IsActive: true } ? reload.Progress : 0;
        _reloadIndicator?.SetActive(progress > 0);
        _reloadIndicatorImage?.FillAmount = progress;
        // Both counts must be zero: an empty magazine with 30 rounds in reserve doesn't show it.
        // For an item without a magazine the loaded count is kept at 0, so the reserve alone
        // decides.
        _textNoBulletsLeft?.SetActive(m_ConsumableItemType is not null && _loadBullets == 0 && _unLoadBullets == 0 && _characterHealth is not null && _characterHealth.IsAlive());
        if (_slider is null)
            return;
        _slider.Color = FiresPremium ? _premiumColor : _defaultColor;
        // Closes a share of the gap each frame: at 0.02 seconds the share is 0.06, so a bar at 1
        // over a slider at 0.5 goes to 0.97. Math.Max lets it jump up at once when a reload fills
        // the slider, and Math.Min stops a long frame from overshooting.
        if (_followBar is not null && _followBar.FillAmount != _slider.FillAmount)
            _followBar.FillAmount = Math.Max(_slider.FillAmount, float.Lerp(_followBar.FillAmount, _slider.FillAmount, Math.Min(1, Lag * Time.Delta)));
    }

    /// <summary>
    /// WasInited is asked before the user is read. The colour returns to the default as soon as the
    /// count of bought shots reaches 0.
    /// </summary>
    private bool FiresPremium =>
        m_EquippedItem?.Action is ShootableWeapon { UsePremiumShot: true } && !RangeVisit.IsOpen && UserDBManager.WasInited && UserDBManager.user.Current.DoubleDamageShots > 0;

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, CharacterEvents.WillEquipItem, OnEquipItem);
        ears.Hear(character, ItemEvents.UnequipItem, OnUnequipItem);
        ears.Hear(character, ItemEvents.PickupItemType, OnPickupItemType);
        ears.Hear(character, ItemEvents.UseItemType, OnUseItemType);
        ears.Hear(character, ItemEvents.UseConsumableItemType, OnUseConsumableItemType);
    }

    private void ResetMonitor()
    {
        (m_EquippedItem, m_ConsumableItemType) = (null, null);
        m_Content?.SetActive(false);
    }

    private void OnEquipItem(Item item, int slot)
    {
        if (!item.IsDominantItem || item.UIMonitorID != m_ID)
            return;
        // Must be set before the counts are shown, since ShowLoaded takes the magazine's size from
        // it and ShowReserve its weapon class.
        m_EquippedItem = item;
        m_Content?.SetActive(true);
        ShowPicture(item);
        m_ConsumableItemType = item.Action?.ConsumableItemType;
        m_CountParent?.SetActive(m_ConsumableItemType is not null);
        if (m_ConsumableItemType is not { } rounds)
            return;
        // A negative ClipCount means that there is no magazine; 0 is an empty one and still gets
        // the bar and both numbers. Action can't be null here, as the type of rounds came from it.
        var hasClip = item.Action!.ClipCount >= 0;
        m_PrimaryCount?.Owner.SetActive(!hasClip);
        m_LoadedCount?.Owner.SetActive(hasClip);
        m_UnloadedCount?.Owner.SetActive(hasClip);
        _slider?.Owner.Transform.Parent?.Owner.SetActive(hasClip);
        ShowLoaded(hasClip ? item.Action.ClipCount : 0);
        ShowReserve(inventory?.GetCount(rounds) ?? 0);
    }

    private void ShowPicture(Item item)
    {
        var record = item.Get<WeaponSettings>()?.WeaponUpgradeRecord?.itemRecord;
        _weaponIcon?.Owner.SetActive(record is not null);
        _weaponGlow?.Owner.SetActive(record is not null);
        if (record is not null)
            WeaponPictures.Show(_weaponIcon, _weaponGlow, record, item.Skin);
    }

    /// <summary>The next item may have come into the hand before the last one leaves it.</summary>
    private void OnUnequipItem(Item item, int slot)
    {
        if (item == m_EquippedItem)
            ResetMonitor();
    }

    /// <summary>
    /// The count in the event is only what was picked up, so the new total is asked of the
    /// inventory.
    /// </summary>
    private void OnPickupItemType(ItemType type, float count, bool immediate, bool forceEquip) => OnUseItemType(type, inventory?.GetCount(type) ?? 0);

    private void OnUseItemType(ItemType type, float left)
    {
        if (type == m_ConsumableItemType)
            ShowReserve(left);
    }

    private void OnUseConsumableItemType(Item item, ItemType type, int left)
    {
        if (item != m_EquippedItem || type != m_ConsumableItemType)
            return;
        // Compared before ShowLoaded overwrites the old count. Going from 12 to 11 is a shot and
        // plays the animation; going from 0 to 30 is a reload and doesn't.
        var isShot = left < _loadBullets;
        ShowLoaded(left);
        if (!isShot)
            return;
        _loadedTextAnimation?.Stop();
        _loadedTextAnimation?.Play();
    }

    private void ShowLoaded(int count)
    {
        _loadBullets = count;
        m_LoadedCount.Write(count.ToString(CultureInfo.InvariantCulture));
        // The pattern keeps out a size of 0, which can't be divided by. The cast matters too: 15
        // of 30 gives 0.5, where whole numbers would give 0.
        if (_slider is not null && m_EquippedItem?.Action is ShootableWeapon { ClipSize: > 0 } gun)
            _slider.FillAmount = (float)count / gun.ClipSize;
    }

    private void ShowReserve(float count)
    {
        // An endless reserve is kept as the largest int, so that it never counts as empty. A
        // finite one loses its fraction: 4.9 becomes 4.
        _unLoadBullets = float.IsFinite(count) ? (int)count : int.MaxValue;
        var text = float.IsFinite(count) ? _unLoadBullets.ToString(CultureInfo.InvariantCulture) : "∞";
        m_UnloadedCount.Write("/" + text);
        // Grenades are counted in the player's stock, not in the match. In the first battle that is empty, but one can be thrown all the
        // same.
        if (m_EquippedItem?.weaponClass == WeaponClass.Grenade && inventory?.Get<UserInfoTraker>() is { } owner)
            text = Math.Max(1, owner.GetGrenadeCount()).ToString(CultureInfo.InvariantCulture);
        m_PrimaryCount.Write(text);
    }
}
