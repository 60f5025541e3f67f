using System.Collections;
using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Shows all weapons while a finger or its key is held, and takes the one on which the finger comes up.</summary>
public sealed class SwithWeaponPopup : CharacterMonitor
{
    /// <summary>Opacity of the weapons beside the one under the finger.</summary>
    private const float Dimmed = 0.5f;

    /// <summary>The list, with the weapons below it.</summary>
    public CanvasGroup? _content;

    public EquipWeaponSlotItem? _prefabWeaponButton;

    private readonly List<(EquipWeaponSlotItem Tile, CanvasGroup Look, int Set)> tiles = [];
    private Finger? _finger;
    private Inventory? _inventory;
    private ItemSetManager? _item_set_manager;
    private CharacterLocomotion? _character_locomotion;
    private Routine? weapon_icon_creations;
    private Vector2? place;
    private bool isHeldByKey;

    /// <summary>The list comes up or goes.</summary>
    public event Action<bool>? OnShown;

    /// <summary>A weapon in the list that isn't in the hand; null when there is none.</summary>
    public SceneObject? OtherWeapon
    {
        get
        {
            foreach (var (tile, _, set) in tiles)
                if (set != _item_set_manager?.ActiveItemSetIndex[0])
                    return tile.Owner;
            return null;
        }
    }

    internal bool IsShown => _content is { Owner.IsActive: true };

    public void OnSwitchWeaponDown() => Show(true);

    /// <summary>The finger or the key came up: takes the weapon under the pointer and closes.</summary>
    public void OnSwitchWeaponUp()
    {
        if (!IsShown || (_finger is null && !isHeldByKey))
            return;
        var point = _finger?.Position ?? Input.PointerPosition;
        Show(false);
        foreach (var (tile, _, set) in tiles)
        {
            if (!((RectTransform)tile.Transform).ContainsScreenPoint(point))
                continue;
            _character_locomotion?.GetAbility<EquipUnequip>()?.StartEquipUnequip(set, force: true);
            return;
        }
    }

    /// <summary>The key of the list went down or up. The mouse chooses meanwhile.</summary>
    internal void HoldKey(bool isHeld)
    {
        if (isHeld && _content is not null)
        {
            Show(true);
            Canvas.LayOutNow();
            // Around the pointer, which comes free in the middle: each weapon is one short move away.
            var list = (RectTransform)_content.Transform;
            var middle = list.ToWorld(new Vector3((list.Min + list.Max) / 2, 0));
            list.Position += new Vector3(World.Module<CameraModule>().ScreenSize / 2, 0) - middle with { Z = 0 };
        }
        else
            OnSwitchWeaponUp();
        isHeldByKey = isHeld;
    }

    /// <summary>Closes the list without taking anything: something has come between the player and his choice.</summary>
    internal void Drop()
    {
        if (IsShown)
            Show(false);
        isHeldByKey = false;
    }

    protected override void OnAppInitialized()
    {
        Show(false);
        base.OnAppInitialized();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        var input = World.Module<InputModule>();
        input.FingerDown += OnFingerDown;
        input.FingerUp += OnFingerUp;
    }

    protected override void OnDisable()
    {
        var input = World.Module<InputModule>();
        input.FingerDown -= OnFingerDown;
        input.FingerUp -= OnFingerUp;
        if (_finger is { } finger)
            OnFingerUp(finger);
        base.OnDisable();
    }

    protected override void OnDestroy()
    {
        weapon_icon_creations?.Stop();
        base.OnDestroy();
    }

    protected override void OnAttachCharacter(SceneObject? character)
    {
        _character_locomotion = character?.Get<CharacterLocomotion>();
        _inventory = character?.Get<Inventory>();
        _item_set_manager = character?.Get<ItemSetManager>();
        if (_inventory is { AllItems.Count: > 0 })
            OnAddItem(_inventory.AllItems[0]);
    }

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, CharacterEvents.InventoryAddItem, OnAddItem);
        ears.Hear(character, CharacterEvents.EquipUnequipItems, OnEquipUnequipItems);
    }

    protected override void PoolUpdate()
    {
        if (!IsShown || (_finger is null && !isHeldByKey))
            return;
        var point = _finger?.Position ?? Input.PointerPosition;
        // The mouse begins between the weapons, where all must be seen.
        var isChoosing = _finger is not null && ((RectTransform)_content!.Transform).ContainsScreenPoint(point);
        foreach (var (tile, look, _) in tiles)
            isChoosing |= ((RectTransform)tile.Transform).ContainsScreenPoint(point);
        foreach (var (tile, look, _) in tiles)
            look.Alpha = isChoosing && !((RectTransform)tile.Transform).ContainsScreenPoint(point) ? Dimmed : 1;
    }

    private void Show(bool isShown)
    {
        if (_content is null)
            return;
        // The key has moved the list, so put it back.
        if (isShown)
            ((RectTransform)_content.Transform).AnchoredPosition = place ??= ((RectTransform)_content.Transform).AnchoredPosition;
        _content.Alpha = isShown ? 1 : 0;
        _content.Owner.SetActive(isShown);
        OnShown?.Invoke(isShown);
    }

    private void OnFingerDown(Finger finger) => _finger = finger;

    private void OnFingerUp(Finger finger)
    {
        if (_finger != finger)
            return;
        if (finger.IsTakenAway)
            Drop();
        else
            OnSwitchWeaponUp();
        _finger = null;
    }

    /// <summary>Who takes knife or grenade by their own keys meanwhile has chosen.</summary>
    private void OnEquipUnequipItems(Item? unequipped, Item? equipped)
    {
        if (_inventory is { IsGivingWay: false })
            Drop();
    }

    /// <summary>Weapons come one after the other; the list is made once they are all there, also while it is hidden.</summary>
    private void OnAddItem(Item item)
    {
        weapon_icon_creations?.Stop();
        weapon_icon_creations = App.Instance.StartRoutine(MakeTiles());
    }

    private IEnumerator MakeTiles()
    {
        yield return Wait.Seconds(1);
        if (!this.Exists() || _content is null || _prefabWeaponButton is null || !_inventory.Exists() || _item_set_manager is null)
            yield break;
        foreach (var (tile, _, _) in tiles)
            tile.Owner.Destroy();
        tiles.Clear();
        for (var kind = WeaponClass.AssaultRifle; kind < WeaponClass.Grenade; kind++)
        {
            if (_inventory.GetItem(0, ItemType.Of(kind)) is not { } item || item.Get<WeaponSettings>()?.WeaponUpgradeRecord is not { } record)
                continue;
            var tile = _prefabWeaponButton.Copy(_content.Transform);
            tile.Init(record.id);
            var set = _item_set_manager.GetItemSetIndex(item);
            if (tile.keyName is not null)
                tile.keyName.Text = (set + 1).ToString(CultureInfo.InvariantCulture);
            tiles.Add((tile, tile.Get<CanvasGroup>() ?? tile.Owner.Add<CanvasGroup>(), set));
        }
    }
}
