/*
 * Checks what holds between rows and tables, once the single rows have been read without a
 * problem. Check goes through ranks, items, weapons, armour, bots, outfits and the ids that must
 * exist, and reports each breach at the row it came from, or at the table's file when a row is
 * missing. A breach doesn't end the run, so later checks still meet values that earlier ones
 * complained about. CheckLoot stands apart: RewardReader calls it for each case when the case's
 * items are looked up, before Check runs.
 */
using Sixfold.Game.Data;

namespace Sixfold.Catalogue;

/// <summary>What the game takes for granted about the catalogue as a whole.</summary>
internal static class Rules
{
    // The lobby's first guided tour opens a case, finds this weapon in it, and paints it.
    private const int TourItem = 439;
    private const int TourWeapon = 12;
    private const int TourSkin = 6;
    private const string TourWeaponName = "MP5";

    private const int LobbyWeapon = 15;
    private const int EveryonesGrenade = 6;
    private const int LeastRanks = 10;

    /// <summary>
    /// Weapons of these classes don't count when CheckBots looks for one in each range of ranks.
    /// </summary>
    private static readonly WeaponClass[] NotForBots = [WeaponClass.Knife, WeaponClass.Heavy, WeaponClass.Grenade];

    /// <summary>
    /// What a case may hold. Chest, Collection and Ammo aren't among them, so a case can't contain
    /// another case.
    /// </summary>
    private static readonly DBItemType[] LootTypes =
    [
        DBItemType.WeaponUpgrade, DBItemType.WeaponAccessories, DBItemType.Armor, DBItemType.Consumable,
        DBItemType.Skin, DBItemType.Resource, DBItemType.WeaponSkin,
    ];

    public static void Check(Tables tables)
    {
        CheckRanks(tables);
        CheckItems(tables);
        foreach (var weapon in tables["Weapon"])
            CheckWeapon(tables, weapon);
        foreach (var armour in tables["Armor"])
            CheckLevels(armour, Of(tables, "ArmorUpgrade", "idArmor", armour));
        foreach (var level in tables["ArmorUpgrade"].Where(level => level.Number("armorDurability") <= 0))
            level.Source.Error("durability", "must be above 0");
        foreach (var user in tables["Weapon"].Concat(tables["Consumable"]))
            CheckAmmo(tables, user);
        Balance.Check(tables);
        CheckBots(tables);
        CheckOutfits(tables);
        CheckFixedIds(tables);
    }

    public static void CheckLoot(Tables tables, TextRow chest, List<TextRow> loot)
    {
        if (loot.Count == 0)
            chest.Error("name", "the case is empty");

        foreach (var entry in loot)
        {
            // ReadCase has already asked for the item with NeededReference, so an entry without
            // one is only passed over here.
            if (entry.Reference("item", tables.Items) is not { } item)
                continue;
            if (item.Flag("isHidden"))
                entry.Error("item", "a case can't hold a hidden item");
            if (!LootTypes.Contains((DBItemType)item.Int("idItemType")))
                entry.Error("item", $"a case can't hold an item of the type {(DBItemType)item.Int("idItemType")}");
            if (entry.Int("count", 1) < 1)
                entry.Error("count", "must be 1 or more");
        }

        // The tolerance allows for rounded weights: three times 33.333 gives 99.999 and passes,
        // three times 33.3 gives 99.9 and doesn't.
        var roulette = loot.Sum(entry => entry.Number("roulette"));
        if (loot.Count > 0 && Math.Abs(roulette - 100) > 0.01f)
            loot[0].Error("roulette", $"the weights of this case add up to {roulette}, not 100");
        // Drop weights need no fixed sum, only one above 0.
        if (loot.Count > 0 && loot.Sum(entry => entry.Number("drop")) <= 0)
            loot[0].Error("drop", "nothing can drop from this case");
    }

    private static void CheckRanks(Tables tables)
    {
        var ranks = tables["PlayerRank"];
        if (ranks.Count < LeastRanks)
            tables.Problems.Add(tables.PathOf("Ranks"), $"there are {ranks.Count} ranks and must be {LeastRanks} or more");

        for (var i = 0; i < ranks.Count; i++)
        {
            var rank = ranks[i];
            // Compares the id with the place in the table: with the ids 1, 2, 4 the third row is
            // reported and 3 is named as missing.
            if (rank.Id != i + 1)
                rank.Source.Error("id", $"ranks are numbered without gaps; {i + 1} is missing");
            if (i > 0 && rank.Int("raiting") <= ranks[i - 1].Int("raiting"))
                rank.Source.Error("rating", "must be above the rank before");
            // The floor may equal the rating that reaches the rank, but not exceed it.
            if (rank.Int("minRaiting") > rank.Int("raiting"))
                rank.Source.Error("floor", "is above the rating that reaches the rank");
        }
    }

    private static void CheckItems(Tables tables)
    {
        // The count can serve as the highest rank because CheckRanks demands the ids 1, 2, 3 and
        // so on without gaps.
        var highest = tables["PlayerRank"].Count;
        foreach (var item in tables["Item"])
        {
            // The pattern "is var" matches any value and only gives it a name for the two
            // comparisons.
            if (item.Int("requiredRank") is var rank && (rank < 1 || rank > highest))
                item.Source.Error("rank", $"must be 1 to {highest}");
            // Free items may go without a currency.
            if (item.Int("cost") > 0 && item.Int("idMoneyType") == (int)MoneyType.None)
                item.Source.Error("currency", "a price needs a currency");
        }

        // A reward in a currency is shown and granted through the item that stands for it.
        foreach (var currency in Enum.GetValues<MoneyType>().Where(currency => currency != MoneyType.None))
        {
            if (!tables["Item"].Exists(item => item.Int("idItemType") == (int)DBItemType.Resource && item.Int("idMoneyType") == (int)currency))
                tables.Problems.Add(tables.PathOf("Items"), $"there is no item of the type Resource with the currency {currency}");
        }
    }

    private static void CheckWeapon(Tables tables, Record weapon)
    {
        var levels = Of(tables, "WeaponUpgrade", "idWeapon", weapon);
        CheckLevels(weapon, levels);
        foreach (var level in levels)
        {
            // Pairs the stored name with the column of the text table, so that the error names
            // what the row's editor sees: "bulletsPerShot" is reported as "bullets". FightReport
            // divides by damage, bullets and clip size, so a 0 there would spoil its times.
            foreach (var (stored, column) in ((string, string)[])
                [("damage", "damage"), ("bulletsPerShot", "bullets"), ("firingRate", "rate"), ("clipSize", "clip"), ("clipCount", "clips"), ("firingDistance", "range")])
            {
                if (level.Number(stored) <= 0)
                    level.Source.Error(column, "must be above 0");
            }
        }

        if (weapon["weaponPrefab"].Contains('/'))
            weapon.Source.Error("model", "is a name, not a path");
        // None is as wrong as two. MissingTexts asks for no name for a default skin.
        if (Of(tables, "WeaponSkins", "weaponRecordId", weapon).Count(skin => skin.Flag("isDefault")) != 1)
            weapon.Source.Error("name", "needs exactly one default skin");

        CheckAccessory(tables, weapon, "charm", "defaultCharmItemId", WeaponAccessoriesType.Charms);
        CheckAccessory(tables, weapon, "crosshair", "defaultCrosshairItemId", WeaponAccessoriesType.Crosshairs);
        CheckAccessory(tables, weapon, "reticle", "defaultReticleItemId", WeaponAccessoriesType.Reticles);

        if (Class(weapon) != WeaponClass.Grenade)
            return;
        // 0 stands for no ammo item, which other classes may have.
        if (weapon.Int("idItemAmmo") == 0)
            weapon.Source.Error("ammo", "grenades are counted by their ammo item");
        // A level whose item isn't found yields null, which differs from Primary too, and is
        // reported as well.
        foreach (var level in levels.Where(level => tables.FindItem(level.Int("idItem"))?.Int("idSlotType") != (int)SlotType.Primary))
            level.Source.Error("slot", "grenades are listed only in the slot Primary");
    }

    // Much code takes the id of a thing for the id of its first level and the other way round.
    private static void CheckLevels(Record thing, List<Record> levels)
    {
        // Sorts the caller's list in place. It comes from Of, which builds a new list, so the
        // table keeps its order.
        levels.Sort((left, right) => left.Int("upgradeLevel").CompareTo(right.Int("upgradeLevel")));
        if (levels.Count == 0)
            thing.Source.Error("name", "needs a level 0");
        for (var i = 0; i < levels.Count; i++)
        {
            // After sorting, each level must equal its index. The levels 0, 1, 3 fail at the third
            // with 2 expected; 0, 1, 1 fail at the same place, so duplicates are found too.
            if (levels[i].Int("upgradeLevel") != i)
                levels[i].Source.Error("level", $"levels are numbered from 0 without gaps; expected {i}");
        }

        if (levels.Count > 0 && levels[0].Id != thing.Id)
            levels[0].Source.Error("id", $"level 0 has the id of what it belongs to, {thing.Id}");
    }

    private static void CheckAmmo(Tables tables, Record user)
    {
        // A user without an ammo item passes; only an item of another type is an error.
        if (tables.FindItem(user.Int("idItemAmmo")) is { } ammo && ammo.Int("idItemType") != (int)DBItemType.Ammo)
            user.Source.Error("ammo", "is not an item of the type Ammo");
    }

    private static void CheckAccessory(Tables tables, Record weapon, string column, string stored, WeaponAccessoriesType type)
    {
        // 0 or less means that the weapon has no such default accessory; otherwise the id is kept
        // for the search below.
        if (weapon.Int(stored) is not (> 0 and var id))
            return;

        var accessory = tables["WeaponAccessories"].Find(record => record.Int("idItem") == id);
        // An id that no accessory has gives null here, which differs from every type, so it is
        // reported in this branch and the next can rely on a record. The classes are stored as
        // numbers and compared as whole entries: "1" doesn't match "11".
        if (accessory?.Int("typeIndex") != (int)type)
            weapon.Source.Error(column, $"is not an accessory of the type {type}");
        else if (!accessory["forClasses"].Split(';').Contains(weapon["weaponClass"]))
            weapon.Source.Error(column, $"doesn't fit weapons of the class {Class(weapon)}");
    }

    // A match draws its bots' weapons from the ranks around the player's.
    private static void CheckBots(Tables tables)
    {
        // A weapon without an item gets the rank 0, which lies in none of the ranges below.
        var ranks = tables["Weapon"]
            .Where(weapon => weapon.Flag("botEquip") && weapon["weaponPrefab"].Length > 0 && !NotForBots.Contains(Class(weapon)))
            .Select(weapon => tables.FindItem(weapon.Int("idItem"))?.Int("requiredRank") ?? 0)
            .ToList();
        // The ranges meet without a gap and the last ends at the highest rank, so with 10 ranks it
        // is 8 to 10. LeastRanks keeps it from being empty.
        foreach (var (from, to) in ((int, int)[])[(1, 2), (3, 7), (8, tables["PlayerRank"].Count)])
        {
            if (!ranks.Exists(rank => rank >= from && rank <= to))
                tables.Problems.Add(tables.PathOf("Weapons"), $"no weapon for bots has a rank of {from} to {to}");
        }
    }

    private static void CheckOutfits(Tables tables)
    {
        foreach (var slot in (SkinClass[])
            [SkinClass.Masks, SkinClass.Costumes, SkinClass.Gloves, SkinClass.Tshirts, SkinClass.Pants, SkinClass.Glasses])
        {
            // The comparison with false matters: a skin whose item isn't found gives null and
            // doesn't count as visible.
            if (!tables["Skins"].Exists(skin => skin.Int("skinClass") == (int)slot && tables.FindItem(skin.Int("idItem"))?.Flag("isHidden") == false))
                tables.Problems.Add(tables.PathOf("Skins"), $"there is no visible skin of the class {slot}");
        }

        if (!tables["WeaponAccessories"].Exists(accessory => accessory.Int("typeIndex") == (int)WeaponAccessoriesType.Charms))
            tables.Problems.Add(tables.PathOf("WeaponAccessories"), "there is no charm");
    }

    private static void CheckFixedIds(Tables tables)
    {
        // The first name is the text table that the error points to, the second the stored table
        // that is searched; they differ, as with WeaponLevels and WeaponUpgrade.
        Expect(tables, "WeaponLevels", "WeaponUpgrade", EveryonesGrenade, "a grenade, the one that every bot carries",
            level => tables["Weapon"].Exists(weapon => weapon.Id == level.Int("idWeapon") && Class(weapon) == WeaponClass.Grenade));
        Expect(tables, "Weapons", "Weapon", LobbyWeapon, "the weapon that new players hold in the lobby", _ => true);
        Expect(tables, "Weapons", "Weapon", TourWeapon, $"\"{TourWeaponName}\" with the item {TourItem}",
            weapon => weapon["weaponName"] == TourWeaponName && weapon.Int("idItem") == TourItem);
        Expect(tables, "WeaponSkins", "WeaponSkins", TourSkin, $"a skin of \"{TourWeaponName}\"",
            skin => skin.Int("weaponRecordId") == TourWeapon);
        // Any id will do here. The list of items is filled only by the postponed step of ReadCase,
        // so this check must come after it.
        Expect(tables, "Cases", "Chests", null, $"a case of the type {ChestType.RarityChest} with \"{TourWeaponName}\" in it",
            chest => chest.Int("chestType") == (int)ChestType.RarityChest && chest["itemIdsList"].Split(';').Contains($"{TourItem}"));

        // What a costume puts on below itself.
        foreach (var (id, slot) in ((int, SkinClass)[])[(43, SkinClass.Gloves), (51, SkinClass.Tshirts), (63, SkinClass.Pants)])
            Expect(tables, "Skins", "Skins", id, $"of the class {slot}", skin => skin.Int("skinClass") == (int)slot);
    }

    /// <summary>
    /// Looks for one record that has the id and also fits; a null id accepts any record that fits.
    /// A record with the right id but the wrong content is reported just like a missing one.
    /// </summary>
    private static void Expect(Tables tables, string text, string table, int? id, string what, Predicate<Record> fits)
    {
        if (!tables[table].Exists(record => (id == null || record.Id == id) && fits(record)))
            tables.Problems.Add(tables.PathOf(text), $"row {(id == null ? "missing" : $"with the id {id}")}: there must be one, {what}");
    }

    /// <summary>
    /// Finds the records whose column holds the owner's id, in a new list that callers may reorder.
    /// </summary>
    private static List<Record> Of(Tables tables, string table, string column, Record owner) =>
        tables[table].FindAll(record => record.Int(column) == owner.Id);

    private static WeaponClass Class(Record weapon) => (WeaponClass)weapon.Int("weaponClass");
}
