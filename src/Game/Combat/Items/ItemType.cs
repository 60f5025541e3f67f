using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>A kind of thing that an <see cref="Inventory"/> counts: one for each weapon class, and its ammunition.</summary>
public sealed class ItemType
{
    private static readonly ItemType[] Weapons = [.. Enumerable.Range(0, (int)WeaponClass.Count).Select(static kind => new ItemType((WeaponClass)kind))];

    private ItemType(WeaponClass weaponClass)
    {
        (WeaponClass, Name) = (weaponClass, weaponClass.ToString());
        if (weaponClass != WeaponClass.Knife)
            Ammunition = new ItemType(weaponClass, Name + "Ammo");
    }

    private ItemType(WeaponClass weaponClass, string name) => (WeaponClass, Name, IsAmmunition) = (weaponClass, name, true);

    /// <summary>For weapons that of their <see cref="WeaponClass"/>.</summary>
    public string Name { get; }

    /// <summary>The weapon itself, or the one that uses the ammunition.</summary>
    public WeaponClass WeaponClass { get; }

    public bool IsAmmunition { get; }

    /// <summary>What a use takes away; null for what is never used up.</summary>
    public ItemType? Ammunition { get; }

    public static ItemType Of(WeaponClass weaponClass) => Weapons[(int)weaponClass];

    public override string ToString() => Name;
}
