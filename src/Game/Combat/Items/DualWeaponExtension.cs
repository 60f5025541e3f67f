using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>
/// Makes a pistol a pair: the second one lies in the left hand and they fire by turns, the left one first. The item's use event is bound to
/// <see cref="OnUseEvent"/>.
/// </summary>
public sealed class DualWeaponExtension : Component
{
    public DualPistolData FirstPersonWeaponR = new(), FirstPersonWeaponL = new(), ThirdPersonWeaponR = new(), ThirdPersonWeaponL = new();

    private bool _switch;

    public SceneObject? FirstWeapon => FirstPersonWeaponR.Pistol;

    public SceneObject? SecondWeapon => FirstPersonWeaponL.Pistol;

    /// <summary>Before each shot: it comes out of the other pistol.</summary>
    public void OnUseEvent()
    {
        var item = Get<Item>();
        if (item?.Inventory?.Get<AnimatorMonitor>() is { } hands)
            hands.SetBool("Left", !_switch);
        Point(item?.firstPersonObject, _switch ? FirstPersonWeaponR : FirstPersonWeaponL);
        Point(item?.thirdPersonObject, _switch ? ThirdPersonWeaponR : ThirdPersonWeaponL);
        _switch = !_switch;
    }

    protected override void OnCreate()
    {
        foreach (var pistol in (ReadOnlySpan<DualPistolData>)[FirstPersonWeaponR, FirstPersonWeaponL, ThirdPersonWeaponR, ThirdPersonWeaponL])
            pistol.FindPlaces();
    }

    protected override void OnDisable() => _switch = false;

    /// <summary>The left ones come and go with the right ones, in the hand beside.</summary>
    protected override void OnLateFrame()
    {
        Follow(FirstPersonWeaponL.Pistol, Get<Item>()?.firstPersonObject);
        Follow(ThirdPersonWeaponL.Pistol, Get<Item>()?.thirdPersonObject);
    }

    protected override void OnDestroy()
    {
        FirstPersonWeaponL.Pistol?.Destroy();
        ThirdPersonWeaponL.Pistol?.Destroy();
    }

    private static void Follow(SceneObject? left, SceneObject? right)
    {
        if (!left.Exists() || !right.Exists())
            return;
        if (left.GetInParents<ItemSlot>() is not { ID: 1 }
            && right.GetInParents<Animator>()?.Owner.GetAllInChildren<ItemSlot>(evenInactive: true).Find(static slot => slot.ID == 1) is { } hand)
        {
            left.Transform.SetParent(hand.Transform, keepWorldPlace: false);
            left.MoveToLayer(hand.Owner.Layer);
        }
        left.SetActive(right.IsActive);
        if (right.Get<GunParts>() is { } parts)
            left.Get<GunParts>()?.MoveWith(parts);
    }

    private static void Point(SceneObject? look, DualPistolData pistol)
    {
        if (look?.Get<ShootableWeaponProperties>() is not { } places)
            return;
        (places.FirePointLocation, places.MuzzleFlashLocation, places.ShellEjectLocation) = (pistol.FirePoint, pistol.MuzzleFlashLocation, pistol.ShellEjectLocation);
    }
}
