using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>Takes out a grenade, which is then thrown, and waits until the next can be.</summary>
public sealed class UseGrenadeButton : CharacterMonitor
{
    public Image? _iconGrenade;
    public Image? _glowIconGrenade;
    public Label? _ammountText;
    public ButtonTimer? _buttonTimer;

    /// <summary>How many are left, with its ground.</summary>
    public SceneObject? amount;

    private CharacterLocomotion? _characterLocomotion;
    private ItemSetManager? _itemSetManager;
    private UserInfoTraker? _userInfoTraker;
    private Item? _grenadeItem;
    private Button? _button;
    private int _grenadeCount = -1;
    private bool isReady = true;

    public event Action? OnUseGrenade;

    public Button? Button => _button ??= Owner.GetInChildren<Button>(evenInactive: true);

    public void OnButtonClick()
    {
        if (_itemSetManager is not { } sets)
            return;
        var set = sets.GetItemSetIndexByWeaponClass(WeaponClass.Grenade, 0);
        var inHand = sets.GetCurrentActiveItemType(0);
        if (set == -1 || inHand is { WeaponClass: WeaponClass.Knife })
        {
            Log.Error($" Can't use grenade {set} active item [{inHand}] name [{inHand?.WeaponClass}]");
            return;
        }
        if (set != sets.ActiveItemSetIndex[0] && _grenadeItem.Exists() && _userInfoTraker is { HasGrenade: true })
        {
            _characterLocomotion?.GetAbility<EquipUnequip>()?.StartEquipUnequip(set, force: true);
            SetReady(false);
            _buttonTimer?.StartTimer(_grenadeItem.Get<WeaponSettings>()?.WeaponUpgradeRecord?.firingRate ?? 1, () => SetReady(true));
        }
        OnUseGrenade?.Invoke();
    }

    public void UpdateGrenadeCount()
    {
        var count = _userInfoTraker?.GetGrenadeCount() ?? 0;
        if (count == _grenadeCount)
            return;
        _grenadeCount = count;
        if (_ammountText is not null)
            _ammountText.Text = count.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Shows or hides how many are left.</summary>
    public void SetActiveAmountText(bool isShown) => amount?.SetActive(isShown);

    protected override void OnAttachCharacter(SceneObject? character)
    {
        _characterLocomotion = character?.Get<CharacterLocomotion>();
        _itemSetManager = character?.Get<ItemSetManager>();
        _userInfoTraker = character?.Get<UserInfoTraker>();
        _grenadeItem = null;
        foreach (var item in character?.Get<Inventory>()?.AllItems ?? [])
            OnAddItem(item);
        ShowWhetherUsable();
    }

    protected override void PoolUpdate() => UpdateGrenadeCount();

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, CharacterEvents.InventoryAddItem, OnAddItem);
        ears.Hear(character, CharacterEvents.EquipUnequipItems, OnEquipUnequipItems);
        ears.Hear(character, CharacterEvents.Death, OnDeath);
        ears.Hear(character, CharacterEvents.Respawn, OnRespawn);
    }

    private void OnAddItem(Item item)
    {
        if (item.weaponClass != WeaponClass.Grenade)
            return;
        _grenadeItem = item;
        if (item.Get<WeaponSettings>()?.WeaponUpgradeRecord is { itemRecord: { } record })
            WeaponPictures.Show(_iconGrenade, _glowIconGrenade, ItemPictures.Icon(record), ItemPictures.Glow(record), record.ItemRarity);
    }

    /// <summary>At once: in the next frame the key for grenades may already be struck.</summary>
    private void OnEquipUnequipItems(Item? unequipped, Item? equipped) => ShowWhetherUsable();

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker)
    {
        SetReady(false);
        _buttonTimer?.ForceStop(withCallBack: false);
    }

    private void OnRespawn() => SetReady(true);

    private void SetReady(bool isReady)
    {
        this.isReady = isReady;
        ShowWhetherUsable();
    }

    /// <summary>Greys the button out while the knife is in hand, which has to be put away first.</summary>
    private void ShowWhetherUsable()
    {
        if (Button is { } button)
            button.Interactable = isReady && _itemSetManager?.GetCurrentActiveItemType(0) is not { WeaponClass: WeaponClass.Knife };
    }
}
