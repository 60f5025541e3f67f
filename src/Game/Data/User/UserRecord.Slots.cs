/*
 * Gives access by slot number to the profile's equipment fields, and access as a list to the
 * packed text of newly unlocked items. Each kind of slot has one method that returns a reference
 * to the right field, so its getter and setter share a single mapping. The weapon and grenade
 * setters save only when asked, while those for armour and skins save every time. The unlocked
 * items are read from text, changed as a list and written back as text.
 */
using System.Globalization;

namespace Sixfold.Game.Data;

public sealed partial class UserRecord
{
    private const char splitSymbol = ';';

    /// <summary>A new list; assign it to change it, then save.</summary>
    public List<int> NewUnlockedItems
    {
        get => NumberList.Read(unlockedItemsList ?? "");
        set => unlockedItemsList = JointData(value);
    }

    /// <summary>Adds the item and saves, unless it is listed.</summary>
    public int AddNewUnlockedItem
    {
        set
        {
            // This list is a copy made from the text, so a change to it counts only once it is
            // assigned back below.
            var items = NewUnlockedItems;
            if (items.Contains(value))
                return;
            items.Add(value);
            NewUnlockedItems = items;
            Save();
        }
    }

    /// <summary>Takes the item out and saves, if it is listed.</summary>
    public int RemoveNewUnlockedItem
    {
        set
        {
            var items = NewUnlockedItems;
            // Remove gives false for an id that isn't listed, and then nothing is written or
            // saved.
            if (!items.Remove(value))
                return;
            NewUnlockedItems = items;
            Save();
        }
    }

    /// <summary>
    /// The ids 101 and 205 become "101;205", with no separator at the end, and no ids give an empty
    /// text. The invariant culture keeps the text the same on every device.
    /// </summary>
    public static string JointData(IEnumerable<int> ids) => string.Join(splitSymbol, ids.Select(id => id.ToString(CultureInfo.InvariantCulture)));

    public int GetIdWeaponUpgradeBySlot(int slot) => WeaponSlot(slot);

    /// <summary>
    /// With saveOnDisk false the change stays in memory until the record is next saved, so a caller
    /// can set several slots and save once.
    /// </summary>
    public void SetIdWeaponUpgradeBySlot(int slot, int id, bool saveOnDisk)
    {
        WeaponSlot(slot) = id;
        if (saveOnDisk)
            Save();
    }

    public int GetIdWeaponGrenadeBySlot(int slot) => GrenadeSlot(slot);

    public void SetIdWeaponGrenadeBySlot(int slot, int id, bool saveOnDisk)
    {
        GrenadeSlot(slot) = id;
        if (saveOnDisk)
            Save();
    }

    public int GetIdArmorBySlot(int slot) => ArmorSlot(slot);

    public void SetIdArmorBySlot(int slot, int id)
    {
        ArmorSlot(slot) = id;
        Save();
    }

    public int GetIdSkinBySlot(SkinClass slot) => SkinSlot(slot);

    public void SetIdSkinBySlot(SkinClass slot, int id)
    {
        SkinSlot(slot) = id;
        Save();
    }

    // What is written to a slot that doesn't exist goes into a place of its own, which reads as 0.
    private ref int WeaponSlot(int slot)
    {
        // A new slot needs its field and a case here; the getter and the setter then both reach
        // it.
        switch (slot)
        {
            case 0: return ref idWeaponUpgradeSlot0;
            case 1: return ref idWeaponUpgradeSlot1;
            case 2: return ref idWeaponUpgradeSlot2;
            case 3: return ref idWeaponUpgradeSlot3;
            case 4: return ref idWeaponUpgradeSlot4;
            case 5: return ref idWeaponUpgradeSlot5;
            case 6: return ref idWeaponUpgradeSlot6;
            default: return ref NoSlot();
        }
    }

    private ref int GrenadeSlot(int slot)
    {
        switch (slot)
        {
            case 0: return ref idWeaponGrenadeUpgradeSlot0;
            case 1: return ref idWeaponGrenadeUpgradeSlot1;
            default: return ref NoSlot();
        }
    }

    private ref int ArmorSlot(int slot)
    {
        switch (slot)
        {
            case 0: return ref idArmorSlot0;
            case 1: return ref idArmorSlot1;
            case 2: return ref idArmorSlot2;
            default: return ref NoSlot();
        }
    }

    private ref int SkinSlot(SkinClass slot)
    {
        switch (slot)
        {
            case SkinClass.Masks: return ref idMaskSlot0;
            case SkinClass.Costumes: return ref idCostumeSlot1;
            case SkinClass.Insignias: return ref idInsigniaSlot2;
            case SkinClass.Gloves: return ref idGlovesSlot3;
            case SkinClass.Tshirts: return ref idTshirtsSlot4;
            case SkinClass.Pants: return ref idPantsSlot5;
            case SkinClass.Glasses: return ref idGlassesSlot6;
            default: return ref NoSlot();
        }
    }

    /// <summary>
    /// The array is new at each call, so a stray write is lost: after 12 is set in armour slot 5,
    /// reading slot 5 still gives 0. A shared place would hand the 12 to the next reader.
    /// </summary>
    private static ref int NoSlot() => ref (new int[1])[0];
}
