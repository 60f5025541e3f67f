using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// Something a character can hold. It has two looks: one in the player's own hands, and one in the hand of the body that the others
/// see.
/// </summary>
public sealed class Item : StateBehavior
{
    public WeaponClass weaponClass;

    /// <summary>Seen by the player who holds it.</summary>
    public SceneObject? firstPersonObject;

    /// <summary>Seen by all others.</summary>
    public SceneObject? thirdPersonObject;

    /// <summary>Seconds from the moment it is wanted until it can be used.</summary>
    public float equipTime = 0.3f;

    public AudioClipSet equipSound = new();

    /// <summary>The crosshair and the weapon monitor show this one.</summary>
    public bool IsDominantItem = true;

    public int UIMonitorID;

    /// <summary>Null for none.</summary>
    public CrosshairData? crosshair;

    /// <summary>Reference pixels from the middle to each part of the crosshair, unless bullets stray further.</summary>
    public float quadrantOffset = 14;

    public bool showCrosshairsOnAim;

    public ItemType Type => ItemType.Of(weaponClass);

    /// <summary>What it does when it is used.</summary>
    public UsableItem? Action => Get<UsableItem>();

    /// <summary>What carries it; null for an item on show.</summary>
    public Inventory? Inventory => Owner.GetInParents<Inventory>();

    /// <summary>In hand.</summary>
    public bool IsEquipped { get; private set; }

    /// <summary>The look that is seen on this client.</summary>
    public SceneObject? VisibleObject => isSeenFromWithin ? firstPersonObject : thirdPersonObject;

    /// <summary>Its paint; null as it comes.</summary>
    public WeaponSkinRecord? Skin { get; private set; }

    private bool isSeenFromWithin;

    /// <param name="skinId">A paint of this weapon; 0 leaves it as it is.</param>
    public void Paint(int skinId)
    {
        Skin = DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(skinId) ?? Skin;
        firstPersonObject?.Get<WeaponSkinSetup>()?.InitWeaponSkin(skinId);
        thirdPersonObject?.Get<WeaponSkinSetup>()?.InitWeaponSkin(skinId);
    }

    /// <summary>Hangs a charm on the look that others see; 0 takes it off.</summary>
    public void HangCharm(int accessoryId) => WeaponDecoration.HangCharm(thirdPersonObject?.FindDeep(WeaponDecoration.CharmPlace), accessoryId, isMoved: true);

    /// <summary>Puts both looks into the hands of the bodies they belong to.</summary>
    internal void HangOn(AnimatorMonitor? bodies, bool isSeenFromWithin)
    {
        this.isSeenFromWithin = isSeenFromWithin;
        Hang(firstPersonObject, isSeenFromWithin ? bodies?.arms : null);
        Hang(thirdPersonObject, bodies?.body);
        ShowInArms();
        ShowOnBody();
    }

    internal void TakeInHand()
    {
        Change(isEquipped: true);
        Action?.GetReady();
        if (Inventory is { } inventory)
            equipSound.Play(inventory.Owner);
    }

    internal void PutAway() => Change(isEquipped: false);

    protected override void OnDestroy()
    {
        // They hang on other objects than the item.
        firstPersonObject?.Destroy();
        thirdPersonObject?.Destroy();
        base.OnDestroy();
    }

    private void Change(bool isEquipped)
    {
        IsEquipped = isEquipped;
        ShowOnBody();
        // The arms change what they hold out of sight.
        Scheduler.After(AnimatorMonitor.SinkTime, () =>
        {
            if (this.Exists())
                ShowInArms();
        });
    }

    private void ShowInArms() => firstPersonObject?.SetActive(IsEquipped && isSeenFromWithin);

    /// <summary>Players see only the shadow of their own body, so its item is there for the shadow, too.</summary>
    private void ShowOnBody() => thirdPersonObject?.SetActive(IsEquipped);

    private static void Hang(SceneObject? look, Animator? body)
    {
        if (look is null || !body.Exists() || body.Owner.GetAllInChildren<ItemSlot>(evenInactive: true).Find(static slot => slot.ID == 0) is not { } hand)
            return;
        look.Transform.SetParent(hand.Transform, keepWorldPlace: false);
        look.MoveToLayer(hand.Owner.Layer);
    }
}
