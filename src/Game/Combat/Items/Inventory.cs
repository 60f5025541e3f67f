using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>
/// What a character carries: weapons as objects, ammunition as numbers. Every client keeps it for every character; the client that controls
/// the character tells what is in its hand.
/// </summary>
public sealed class Inventory : DIPhotonPoolableBehaviour
{
    /// <summary>Where the character's shots are heard from: they carry further than its other sounds.</summary>
    public SceneObject? shots;

    private readonly List<Item> items = [];
    private readonly Dictionary<ItemType, float> counts = [];
    private ItemSetManager? itemSets;
    private AnimatorMonitor? animator;

    /// <summary>What was in the character's hand when it died; null for a grenade.</summary>
    private Item? lastHeld;

    /// <summary>An item came into the hand: the item and its slot. On every client.</summary>
    public event Action<Item, int>? OnEquipItem;

    /// <summary>What the character gets at each respawn. A copy: write it back to change it.</summary>
    public List<ItemAmount> DefaultLoadout { get => [.. field]; set; } = [];

    public IReadOnlyList<Item> AllItems => items;

    /// <summary>What lies in the right hand.</summary>
    public Item? Held { get; private set; }

    /// <summary>The last item that the player chose, grenades aside. The next life begins with it.</summary>
    internal Item? Chosen { get; set; }

    /// <summary>The item in hand changes by itself, as after a throw.</summary>
    internal bool IsGivingWay { get; private set; }

    /// <summary>The local player sees these items in the hands of the first-person view.</summary>
    internal bool IsSeenFromWithin => animator is { arms: not null } && View is null or { RoomView: null } or { IsOwnedByLocalPlayer: true };

    /// <summary>What lies in a hand; there is one slot, 0.</summary>
    public Item? GetItem(int slot) => slot == 0 ? Held : null;

    /// <summary>A carried item, in hand or not.</summary>
    public Item? GetItem(int slot, ItemType type)
    {
        if (slot is not (0 or -1))
            return null;
        foreach (var item in items)
            if (item.Type == type)
                return item;
        return null;
    }

    /// <summary>Carries something of the template's kind.</summary>
    public bool HasItem(SceneObject template) => template.Get<Item>() is { } wanted && GetItem(0, wanted.Type) is not null;

    /// <summary>How many: weapons, or rounds beside those in the weapon.</summary>
    public float GetCount(ItemType type) => counts.GetValueOrDefault(type);

    /// <summary>
    /// Makes an object of a weapon of the catalogue. A character carries one weapon of each class, and keeps the one that it has.
    /// </summary>
    /// <returns>The weapon of this class that the character carries now; null when the weapon has no model.</returns>
    public Item? AddWeapon(WeaponUpgradeRecord record)
    {
        if (ResourceWrapper.GetItemByName(record.weaponRecord?.weaponPrefab ?? "") is not { } template)
            return null;
        if (GetItem(0, template.Get<Item>()!.Type) is { } known)
            return known;
        var made = template.Copy((Owner.GetInChildren<ItemPlacement>(evenInactive: true) ?? (Component)this).Transform);
        made.Name = template.Name;
        made.Add<WeaponSettings>().Init(record);
        var item = made.Get<Item>()!;
        AddItem(item);
        return item;
    }

    /// <param name="item">An object below the character's <see cref="ItemPlacement"/>.</param>
    public void AddItem(Item item)
    {
        if (items.Contains(item))
            return;
        items.Add(item);
        item.HangOn(animator, IsSeenFromWithin);
        NamedEvents.Execute(Owner, CharacterEvents.InventoryAddItem, item);
    }

    /// <summary>Adds to what the character has.</summary>
    /// <param name="type">A weapon's needs its object to be added before.</param>
    /// <param name="count">Infinity never runs out.</param>
    /// <param name="slot">Where to hold it; -1 for wherever it belongs.</param>
    /// <param name="immediate">Without drawing it first.</param>
    /// <param name="forceEquip">Takes it into the hand.</param>
    public void PickupItemType(ItemType type, float count, int slot, bool immediate, bool forceEquip)
    {
        if (!(count > 0))
            return;
        counts[type] = type.IsAmmunition ? GetCount(type) + count : count;
        NamedEvents.Execute(Owner, ItemEvents.PickupItemType, type, count, immediate, forceEquip);
        if (type.IsAmmunition)
            (GetItem(0, ItemType.Of(type.WeaponClass))?.Action as ShootableWeapon)?.LoadFirstClip();
        if (!forceEquip || type.IsAmmunition || GetItem(0, type) is not { } item)
            return;
        if (immediate || Get<CharacterLocomotion>() is not { IsControlledHere: true } character || itemSets is null
            || !character.GetAbility<EquipUnequip>()!.StartEquipUnequip(itemSets.GetItemSetIndex(item), force: true))
            Equip(item);
    }

    /// <summary>Takes something else into the hand at once; null empties it.</summary>
    public void Equip(Item? item)
    {
        if (item == Held)
            return;
        if (item is { weaponClass: not WeaponClass.Grenade })
            Chosen = item;
        if (item is not null)
            NamedEvents.Execute(Owner, CharacterEvents.WillEquipItem, item, 0);
        var old = Held;
        if (old is not null)
            NamedEvents.Execute(Owner, ItemEvents.UnequipItem, old, 0);
        old?.PutAway();
        Held = item;
        item?.TakeInHand();
        animator?.Draw(item);
        // Listeners to the change ask for the active set, to tell it to the other clients, so set it first.
        itemSets?.Activate(item is null ? -1 : itemSets.GetItemSetIndex(item));
        if (item is not null)
            OnEquipItem?.Invoke(item, 0);
        NamedEvents.Execute(Owner, CharacterEvents.EquipUnequipItems, old, item);
    }

    /// <summary>Changes the item in hand without making it the player's choice.</summary>
    /// <param name="change">The change to make.</param>
    internal void GiveWay(Action change)
    {
        var chosen = Chosen;
        IsGivingWay = true;
        change();
        (Chosen, IsGivingWay) = (chosen, false);
    }

    /// <summary>Takes an item away for good, with all its ammunition.</summary>
    public void DropItem(Item item)
    {
        if (item == Held)
            Equip(null);
        if (item == lastHeld)
            lastHeld = null;
        if (item == Chosen)
            Chosen = null;
        items.Remove(item);
        NamedEvents.Execute(Owner, ItemEvents.RemoveItem, item, 0);
        counts.Remove(item.Type);
        if (item.Type.Ammunition is { } ammunition)
            counts.Remove(ammunition);
        item.Owner.Destroy();
    }

    /// <summary>Takes up to so many rounds out.</summary>
    /// <returns>How many there were.</returns>
    public int TakeOut(ItemType type, int wanted)
    {
        var taken = (int)Math.Min(wanted, GetCount(type));
        counts[type] = GetCount(type) - taken;
        NamedEvents.Execute(Owner, ItemEvents.UseItemType, type, GetCount(type));
        return taken;
    }

    /// <summary>Where the items hang, after the character got another body.</summary>
    public void HangItemsAnew()
    {
        foreach (var item in items)
            item.HangOn(animator, IsSeenFromWithin);
        animator?.Draw(Held);
    }

    /// <summary>Shows the others a shot of the local player or, on the master, of a bot.</summary>
    /// <param name="hitPoints">One for each bullet; zero for one that hit nothing.</param>
    /// <param name="aiming">Whether the shooter aims.</param>
    /// <param name="premium">Whether it does double damage.</param>
    public void ApplyRemoteHitscanFire(Vector3[] hitPoints, bool aiming, bool premium)
    {
        if (View is not { IsMine: true } view)
            return;
        view.Call(nameof(ApplyFireEffectRPC), CallTarget.Others, hitPoints, aiming, premium);
        Network.Client.Flush();
    }

    /// <summary>Shows the others what the character's hands do, besides shots.</summary>
    internal void TellHands(HandSign sign)
    {
        if (View is { IsMine: true } view)
            view.Call(nameof(ShowHandsRPC), CallTarget.Others, (int)sign);
    }

    public override void PoolStart()
    {
        base.PoolStart();
        LoadDefaultLoadout();
    }

    public override void PoolDispose()
    {
        OnEquipItem = null;
        while (items.Count > 0)
            DropItem(items[^1]);
        counts.Clear();
        DefaultLoadout = [];
        (lastHeld, Chosen) = (null, null);
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        (itemSets, animator) = (Get<ItemSetManager>(), Get<AnimatorMonitor>());
        Hear(Owner, CharacterEvents.Death, OnDeath);
        Hear(Owner, CharacterEvents.Respawn, OnRespawn);
    }

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker)
    {
        lastHeld = Held is { weaponClass: not WeaponClass.Grenade } held ? held : null;
        Equip(null);
        // The others see the item in the dead character's hand until the next life.
        lastHeld?.thirdPersonObject?.SetActive(true);
    }

    private void OnRespawn()
    {
        LoadDefaultLoadout();
        if (lastHeld != Held)
            lastHeld?.PutAway();
        if (Held is null && (Chosen ?? items.FirstOrDefault()) is { } item)
            Equip(item);
    }

    private void LoadDefaultLoadout()
    {
        counts.Clear();
        foreach (var item in items)
            (item.Action as ShootableWeapon)?.EmptyClip();
        foreach (var (type, count) in DefaultLoadout)
            PickupItemType(type, count, -1, immediate: true, forceEquip: false);
    }

    [RemoteCall(IsUrgent = true, MostASecond = 25)]
    private void ApplyFireEffectRPC(Vector3[] hitPoints, bool aiming, bool premium)
    {
        if (IsStanding)
            (Held?.Action as ShootableWeapon)?.ShowRemoteFire(hitPoints, aiming, premium);
    }

    [RemoteCall(MostASecond = 5)]
    private void ShowHandsRPC(int sign)
    {
        if (IsStanding)
            Held?.Action?.ShowRemote((HandSign)sign);
    }

    /// <summary>The body may have fallen here already, before the client that controls it has heard of the last hit.</summary>
    private bool IsStanding => Get<FallenBody>() is not { IsLying: true };
}
