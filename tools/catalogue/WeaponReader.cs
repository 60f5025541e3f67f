/*
 * Turns the five weapon tables into linked records, collecting along the way the content files
 * they need. Read fills the Weapon table first, because level, skin and paint rows look their
 * weapon up at once and write back into its record. A weapon row makes no item of its own: its
 * level 0 row supplies that. Skins and paints both end in AddSkin, which gives the skin record the
 * id of its item. A bad cell is reported and read as its default, so a faulty row still yields
 * records and reading goes on.
 */
using Sixfold.Game.Data;

namespace Sixfold.Catalogue;

/// <summary>Weapons, their levels, and what is put on them.</summary>
internal static class WeaponReader
{
    // A paint's skins are numbered by their weapons, so that a new weapon takes no other's number.
    private const int MostWeapons = 1000;

    public static void Read(Tables tables)
    {
        // Weapons must be read before the levels, skins and paints: a name that isn't yet in
        // tables.Weapons is reported as unknown, and paints go through the finished Weapon table.
        foreach (var row in tables.Read("Weapons"))
            ReadWeapon(tables, row);
        foreach (var row in tables.Read("WeaponLevels"))
            ReadLevel(tables, row);
        foreach (var row in tables.Read("WeaponAccessories"))
            ReadAccessory(tables, row);
        foreach (var row in tables.Read("WeaponSkins"))
            ReadSkin(tables, row);
        foreach (var row in tables.Read("GunPaints"))
            ReadPaint(tables, row);
    }

    private static void ReadWeapon(Tables tables, TextRow row)
    {
        var name = row.Text("name");
        var model = row.Text("model");
        var kind = row.NeededWord<WeaponClass>("class");
        // The zeros for idItem and defaultSkinItemId are placeholders, which ReadLevel overwrites
        // from the level 0 row and ReadSkin from a row marked as default.
        var weapon = tables.Add("Weapon", row.Int("id"), row)
            .Set("idItem", 0)
            .Set("weaponName", name)
            .Set("weaponType", 0)
            .Set("weaponPrefab", model)
            .Set("weaponIcon", model)
            .Set("weaponClass", kind)
            .Set("defaultSkinItemId", 0)
            .Set("botEquip", row.Flag("bots"))
            .Set("idAimType", row.Word("aim", WeaponAimType.None))
            .Set("canRunWithThisWeapon", row.Flag("run"))
            .Set("haveUniqIcon", row.Flag("ownIcon"))
            .Set("haveGlow", row.Flag("glow"));
        // These cells may name items whose rows are read later, so the lookup waits for
        // Tables.Finish. That settles references before it checks the columns, so the four columns
        // asked for here still count as known. An empty cell gives 0, and so does an unknown name,
        // which is also reported.
        tables.Later(() => weapon
            .Set("idItemAmmo", row.Reference("ammo", tables.Items)?.Id ?? 0)
            .Set("defaultCharmItemId", row.Reference("charm", tables.Items)?.Id ?? 0)
            .Set("defaultCrosshairItemId", row.Reference("crosshair", tables.Items)?.Id ?? 0)
            .Set("defaultReticleItemId", row.Reference("reticle", tables.Items)?.Id ?? 0));

        // On a duplicate the first weapon keeps the name, and rows that refer to it reach that
        // one.
        if (!tables.Weapons.TryAdd(name, weapon))
            row.Error("name", $"another weapon is called \"{name}\"");
        // A weapon without a model needs no content, and ReadPaint passes over it too.
        if (model.Length == 0)
            return;

        tables.Need($"Models/Weapons/{model}");
        tables.Need($"Textures/Weapons/{model}/{model}");
        tables.Need($"Textures/Weapons/{model}/{model}_glow");
        // Grenades share a single solid picture, "GrenadeSolid", while other classes have one per
        // model.
        var solid = kind == WeaponClass.Grenade ? "Grenade" : model;
        tables.Need($"Textures/Weapons/WeaponSolid/{solid}Solid");
        tables.Need($"Sounds/Match/Weapons/{kind}/Use");
    }

    private static void ReadLevel(Tables tables, TextRow row)
    {
        var name = row.NeededText("weapon");
        var level = row.Int("level");
        // Level 0 takes the bare name as its key and higher levels add a suffix, so level 2 of
        // "Rifle" is "Rifle+2" to other rows. The item's name stays "Rifle" at each level.
        var item = tables.AddItem(row, DBItemType.WeaponUpgrade, name, level == 0 ? name : $"{name}+{level}");
        // Empty cells for multipliers and counts become 1 rather than 0, and an empty aimRange
        // takes the value of range.
        var upgrade = tables.Add("WeaponUpgrade", row.Int("id"), row)
            .Set("idItem", item.Id)
            .Set("upgradeLevel", level)
            .Set("idWeapon", 0)
            .Set("damage", row.Number("damage"))
            .Set("headDamageMultiplier", row.Number("head", 1))
            .Set("bulletsPerShot", row.Int("bullets", 1))
            .Set("firingRate", row.Number("rate"))
            .Set("spread", row.Number("spread"))
            .Set("recoilForce", row.Number("recoil"))
            .Set("firingDistance", row.Number("range"))
            .Set("firingDistanceOnAim", row.Number("aimRange", row.Number("range")))
            .Set("reloadSpeedMultiplier", row.Number("reload", 1))
            .Set("clipSize", row.Int("clip", 1))
            .Set("clipCount", row.Int("clips", 1))
            .Set("delayBeforeFiring", row.Number("delay"))
            .Set("radius", row.Number("radius", 1))
            .Set("time", row.Number("time", 1));
        // The item and the upgrade are already added here, so without a known weapon the upgrade
        // keeps idWeapon 0 and the error is left to tell of it.
        if (row.NeededReference("weapon", tables.Weapons) is not { } weapon)
            return;

        upgrade.Set("idWeapon", weapon.Id);
        tables.ItemIcons[item.Id] = $"Textures/Weapons/{weapon["weaponIcon"]}/{weapon["weaponIcon"]}";
        // The level 0 item stands for the weapon itself; higher levels are reached only through
        // their upgrade records.
        if (level == 0)
            weapon.Set("idItem", item.Id);
    }

    private static void ReadAccessory(Tables tables, TextRow row)
    {
        var name = row.Text("name");
        var type = row.NeededWord<WeaponAccessoriesType>("type");
        var thing = row.NeededText("object");
        var path = $"WeaponsAccessories/{type}/{thing}";
        var item = tables.AddItem(row, DBItemType.WeaponAccessories, name);
        tables.Add("WeaponAccessories", row.Int("id"), row)
            .Set("idItem", item.Id)
            .SetProtected("accessoriesId", row.Int("id"))
            .SetProtected("typeIndex", type)
            .SetProtected("accessoriesPath", path)
            .SetProtected("accessoriesObject", thing)
            .SetProtected("forClasses", string.Join(';', row.WordList<WeaponClass>("classes").Select(word => (int)word)));

        tables.Need(path);
        // A charm has a separate picture under Views; for other types the object's own path serves
        // as the icon, and needing it twice is harmless because NeededFiles is a set.
        tables.ItemIcons[item.Id] = type == WeaponAccessoriesType.Charms ? $"WeaponsAccessories/Charms/Views/{thing}" : path;
        tables.Need(tables.ItemIcons[item.Id]);
    }

    private static void ReadSkin(Tables tables, TextRow row)
    {
        var name = row.Text("name");
        var icon = row.NeededText("icon");
        var links = row.Pairs("materials", TextRow.Whole, name => name, "0:Citrus");
        // The item's number comes from the "id" column, not "item", since a skin and its item
        // share one number.
        var item = tables.AddItem(row, DBItemType.WeaponSkin, name, idColumn: "id");
        var weapon = row.NeededReference("weapon", tables.Weapons);
        AddSkin(tables, row, item, weapon, row.Flag("default"), icon, links);
        if (weapon == null)
            return;

        // If several rows of one weapon are marked as default, the last one read wins.
        if (row.Flag("default"))
            weapon.Set("defaultSkinItemId", item.Id);
        foreach (var (_, material) in links)
            tables.Need($"WeaponSkins/{weapon["weaponIcon"]}/{material}");
    }

    /// <summary>A paint for every gun makes one skin for each.</summary>
    private static void ReadPaint(Tables tables, TextRow row)
    {
        var name = row.NeededText("name");
        // With paint id 3000, weapon 12 gets skin 3012. A multiple of 1000 leaves 3001 to 3999 to
        // this paint, so paint 4000 can't run into it.
        if (row.Int("id") % MostWeapons != 0)
            row.Error("id", $"must be a multiple of {MostWeapons}: the skins take the numbers that follow, by their weapons' ids");
        foreach (var part in GunPaint.Parts)
            tables.Need($"WeaponSkins/{name}/{part}");
        // The class is stored as a number in the record and is cast back here to ask GunPaint
        // whether it can be painted.
        foreach (var weapon in tables["Weapon"].Where(weapon => weapon["weaponPrefab"].Length > 0 && GunPaint.Fits((WeaponClass)weapon.Int("weaponClass"))))
        {
            // Weapon 1012 under paint 3000 would get 4012, the number of weapon 12 under paint
            // 4000. The error goes to the weapon's row, because that is where the id has to
            // change.
            if (weapon.Id >= MostWeapons)
                weapon.Source.Error("id", $"must be below {MostWeapons}, or paints have no number for it");
            var model = weapon["weaponPrefab"];
            // The skins of a paint share its name, so the key puts the weapon in front, as in
            // "Rifle Citrus", to stay unique among the items. Price, rank and the other shared
            // columns come from the one paint row.
            var item = tables.AddItem(row, DBItemType.WeaponSkin, name, $"{weapon["weaponName"]} {name}", "id", weapon.Id);
            AddSkin(tables, row, item, weapon, isDefault: false, $"{model}_{name}", GunPaint.Cover(tables.PathOfModel($"Weapons/{model}"), name));
        }
    }

    /// <summary>
    /// The mesh and material lists run in parallel: links 0:Citrus and 2:Steel are stored as "0;2"
    /// and "Citrus;Steel", so both must keep the same order. A null weapon leaves weaponRecordId at
    /// 0 and the item without an icon, as the icon's folder is named after the weapon.
    /// </summary>
    private static void AddSkin(Tables tables, TextRow row, Record item, Record? weapon, bool isDefault, string icon, (int Mesh, string Material)[] links)
    {
        tables.Add("WeaponSkins", item.Id, row)
            .SetProtected("skinId", item.Id)
            .Set("itemId", item.Id)
            .Set("weaponRecordId", weapon?.Id ?? 0)
            .Set("isDefault", isDefault)
            .SetProtected("skinIcon", icon)
            .SetProtected("meshIndexList", string.Join(';', links.Select(link => link.Mesh)))
            .SetProtected("materialList", string.Join(';', links.Select(link => link.Material)));
        if (weapon == null)
            return;

        tables.ItemIcons[item.Id] = $"Textures/Weapons/{weapon["weaponIcon"]}/{icon}";
        tables.Need(tables.ItemIcons[item.Id]);
    }
}
