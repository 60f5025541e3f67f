using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Match;

namespace Sixfold.Game.Arsenal;

/// <summary>Stands before the weapons of a class that the player may leave at home.</summary>
public sealed class ArsenalUnequipWeaponItem : DIBehaviour
{
    /// <summary>Shown while a weapon is taken along, and while none is.</summary>
    public SceneObject? equipUI, equippedUI;

    /// <summary>A sign for each class.</summary>
    public ValuePair[] weaponsItems = [];

    [Inject] private readonly INetService net = null!;

    private WeaponClass currentClass;

    public void Init(WeaponClass myClass, ArsenalWeaponsContent content)
    {
        if (myClass is WeaponClass.AssaultRifle or WeaponClass.Pistol or WeaponClass.Knife)
            return;
        currentClass = myClass;
        foreach (var pair in weaponsItems)
            pair.IsCurrent = pair.weaponClass == myClass;
        ReloadButton();
    }

    public void ReloadButton()
    {
        var isTaken = UserDBManager.user.Current.GetIdWeaponUpgradeBySlot((int)currentClass) != 0;
        equipUI.SafeSetActive(isTaken);
        equippedUI.SafeSetActive(!isTaken);
    }

    /// <summary>Leaves the weapon at home.</summary>
    public void OnUneqipItem() => Equipment.EmptyWeapon(currentClass, net);

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.ArsenalForceClick, (_, _) => ReloadButton());
    }

    public sealed class ValuePair
    {
        public WeaponClass weaponClass;
        public SceneObject? viewObject;

        public bool IsCurrent
        {
            get => viewObject is { IsActive: true };
            set => viewObject.SafeSetActive(value);
        }
    }
}
