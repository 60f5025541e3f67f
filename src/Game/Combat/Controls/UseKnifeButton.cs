using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>Comes up when an enemy is in reach of the knife: it takes the knife out and stabs.</summary>
public sealed class UseKnifeButton : CharacterMonitor
{
    /// <summary>Metres.</summary>
    private const float Reach = 3;

    /// <summary>Seconds for which a press is remembered until a stab follows: enough to take the knife out.</summary>
    private const float PressMemory = 0.4f;

    /// <summary>What is seen of it.</summary>
    public SceneObject? _buttonContent;

    private CharacterLocomotion? _characterLocomotion;
    private LocalPlayer? _localPlayer;
    private ItemSetManager? _itemSetManager;
    private Item? _knifeItem;
    private bool _pressed;
    private bool isPressedByKey;
    private double pressEnd;

    public void OnPointerDown()
    {
        _pressed = true;
        pressEnd = Time.Now + PressMemory;
    }

    public void OnPointerUp() => _pressed = false;

    /// <summary>The key takes out the knife wherever enemies are.</summary>
    internal void HoldKey(bool isHeld)
    {
        isPressedByKey = isHeld;
        if (isHeld)
            pressEnd = Time.Now + PressMemory;
    }

    /// <inheritdoc cref="FireButton.ForgetPress"/>
    internal void ForgetPress() => pressEnd = 0;

    protected override void OnAttachCharacter(SceneObject? character)
    {
        _characterLocomotion = character?.Get<CharacterLocomotion>();
        _localPlayer = character?.Get<LocalPlayer>();
        _itemSetManager = character?.Get<ItemSetManager>();
        (_knifeItem, _pressed, isPressedByKey, pressEnd) = (null, false, false, 0);
        foreach (var item in character?.Get<Inventory>()?.AllItems ?? [])
            OnAddItem(item);
    }

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, CharacterEvents.InventoryAddItem, OnAddItem);
        ears.Hear(character, CharacterEvents.EquipUnequipItems, OnEquipUnequipItems);
    }

    protected override void PoolUpdate()
    {
        if (!_localPlayer.Exists() || _itemSetManager is not { } sets || _characterLocomotion is not { } character)
            return;
        var isInReach = _knifeItem.Exists() && IsEnemyInReach(_localPlayer);
        var type = sets.GetCurrentActiveItemType(0);
        if (!isInReach)
            _pressed = false;
        if (!isInReach || type is { WeaponClass: not WeaponClass.Knife })
            _buttonContent?.SetActive(isInReach);
        if (!_pressed && !isPressedByKey && Time.Now >= pressEnd || !_knifeItem.Exists() || type is null or { WeaponClass: WeaponClass.Grenade })
            return;
        var knife = sets.GetItemSetIndex(_knifeItem);
        if (knife != sets.ActiveItemSetIndex[0])
            character.GetAbility<EquipUnequip>()?.StartEquipUnequip(knife, force: true);
        else if (character.GetAbility<Use>()?.Repeat() is true)
            ForgetPress();
    }

    private static bool IsEnemyInReach(LocalPlayer player)
    {
        for (var i = 0; i < player.EnemyList.Count; i++)
        {
            var enemy = player.EnemyList[i];
            if (!enemy.player.Exists() || !enemy.player.IsAlive() || !enemy.player.IsObjectActive)
                continue;
            var way = enemy.player.Transform.Position - player.Transform.Position;
            if (way.Length() < Reach && Vector3.Dot(way, player.Transform.Forward) > 0)
                return true;
        }
        return false;
    }

    /// <summary>Whoever goes on to another weapon wants no stab any more, though he may still hold the button or the key.</summary>
    private void OnEquipUnequipItems(Item? unequipped, Item? equipped)
    {
        if (equipped == _knifeItem || Character?.Get<Inventory>() is { IsGivingWay: true })
            return;
        (_pressed, isPressedByKey) = (false, false);
        ForgetPress();
    }

    private void OnAddItem(Item item)
    {
        if (item.weaponClass == WeaponClass.Knife)
            _knifeItem = item;
    }
}
