/*
 * Turns the tables for armour, armour levels, consumables and character skins into records and
 * notes the pictures and models they need. Consumable and skin rows each make an item and a record
 * that points to it. Armour is split like weapons: its own row makes only the armour record, and
 * the level 0 row later gives it an item, a protection value and a durability. Armours must
 * therefore be read before their levels, while the ammo of a consumable is looked up only in
 * Tables.Finish.
 */
using Sixfold.Game.Data;

namespace Sixfold.Catalogue;

/// <summary>What a character wears and uses besides weapons.</summary>
internal static class WearReader
{
    public static void Read(Tables tables)
    {
        foreach (var row in tables.Read("Armours"))
            ReadArmour(tables, row);
        foreach (var row in tables.Read("ArmourLevels"))
            ReadArmourLevel(tables, row);
        foreach (var row in tables.Read("Consumables"))
            ReadConsumable(tables, row);
        foreach (var row in tables.Read("Skins"))
            ReadSkin(tables, row);
    }

    private static void ReadArmour(Tables tables, TextRow row)
    {
        var name = row.Text("name");
        var model = row.NeededText("model");
        var piece = row.NeededWord<ArmorClass>("class");
        // The item, armour value and durability stay 0 until ReadArmourLevel meets the level 0 row
        // of this armour.
        var armour = tables.Add("Armor", row.Int("id"), row)
            .Set("idItem", 0)
            .Set("armorName", name)
            .Set("armorType", 0)
            .Set("armorPrefab", model)
            .Set("armorClass", piece)
            .Set("armorValue", 0)
            .Set("durabilityValue", 0)
            .Set("durabilityCostType", row.NeededWord<MoneyType>("repairCurrency"))
            .Set("durabilityCostAmount", row.Int("repairPrice"));
        // The first armour keeps a name used twice, so level rows with that name all go to it.
        if (!tables.Armours.TryAdd(name, armour))
            row.Error("name", $"another armour is called \"{name}\"");
        tables.Need($"Textures/Armors/{piece}/{model}");
        tables.Need($"Textures/Armors/ArmorGlow/{piece}/{model}");
    }

    private static void ReadArmourLevel(Tables tables, TextRow row)
    {
        var name = row.Text("armour");
        var level = row.Int("level");
        var protection = row.Int("protection");
        var durability = row.Int("durability");
        // Other rows call level 0 by the bare name and level 1 of "Vest" by "Vest+1", which keeps
        // the keys unique while the item's name stays "Vest".
        var item = tables.AddItem(row, DBItemType.Armor, name, level == 0 ? name : $"{name}+{level}");
        var upgrade = tables.Add("ArmorUpgrade", row.Int("id"), row)
            .Set("idItem", item.Id)
            .Set("upgradeLevel", level)
            .Set("idArmor", 0)
            .Set("armorValue", (float)protection)
            .Set("armorDurability", (float)durability);
        // An unknown armour has been reported by now; its upgrade remains in the table with
        // idArmor 0, and the item gets no icon.
        if (row.NeededReference("armour", tables.Armours) is not { } armour)
            return;

        upgrade.Set("idArmor", armour.Id);
        // The cast turns the stored number back into the enum, so that the folder carries the name
        // of the class and matches the path that ReadArmour asked for.
        tables.ItemIcons[item.Id] = $"Textures/Armors/{(ArmorClass)armour.Int("armorClass")}/{armour["armorPrefab"]}";
        // The armour repeats the values of its first level, as whole numbers where the upgrade has
        // floats.
        if (level == 0)
            armour.Set("idItem", item.Id).Set("armorValue", protection).Set("durabilityValue", durability);
    }

    private static void ReadConsumable(Tables tables, TextRow row)
    {
        var name = row.Text("name");
        var icon = row.NeededText("icon");
        var item = tables.AddItem(row, DBItemType.Consumable, name);
        var consumable = tables.Add("Consumable", row.Int("id"), row)
            .Set("idItem", item.Id)
            .Set("consumablePrefab", row.NeededText("model"))
            .Set("consumableIcon", icon)
            .Set("consumableClass", row.NeededWord<ConsumableClass>("class"))
            .Set("consumableValue", row.Number("value", 50))
            .Set("consumableCooldown", row.Number("cooldown", 2))
            .Set("consumableLifetime", row.Number("lifetime"));
        // The ammo may be an item from a row not read yet, so it is settled at the end; an empty
        // or unknown name gives 0.
        tables.Later(() => consumable.Set("idItemAmmo", row.Reference("ammo", tables.Items)?.Id ?? 0));
        tables.ItemIcons[item.Id] = $"Textures/Consumable/{icon}";
        tables.Need($"Textures/Consumable/{icon}");
        tables.Need($"Textures/Consumable/ConsumableGlow/{icon}");
    }

    private static void ReadSkin(Tables tables, TextRow row)
    {
        var name = row.Text("name");
        var slot = row.NeededWord<SkinClass>("class");
        var model = row.NeededText("model");
        var effect = row.Text("effect");
        var icon = row.NeededText("icon");
        // A cell "0:Citrus, 2:Steel" becomes the parallel lists "0;2" and "Citrus;Steel"; an empty
        // cell leaves both empty.
        var links = row.Pairs("materials", TextRow.Whole, name => name, "0:Citrus");
        var item = tables.AddItem(row, DBItemType.Skin, name);
        // The rank is copied from the item, so both records agree, also on the 1 that an empty
        // cell gives.
        tables.Add("Skins", row.Int("id"), row)
            .Set("idItem", item.Id)
            .Set("skinType", 0)
            .Set("skinPrefab", model)
            .Set("skinFX", effect)
            .Set("skinIcon", icon)
            .Set("skinClass", slot)
            .Set("requiredRank", item.Int("requiredRank"))
            .SetProtected("meshIndexList", string.Join(';', links.Select(link => link.Left)))
            .SetProtected("materialList", string.Join(';', links.Select(link => link.Right)))
            .Set("isDefault", row.Flag("default"));

        tables.ItemIcons[item.Id] = $"Textures/Skins/{slot}/{icon}";
        tables.Need($"Textures/Skins/{slot}/{icon}");
        // Costumes are the one class for which no glow picture is asked.
        if (slot != SkinClass.Costumes)
            tables.Need($"Textures/Skins/SkinsGlow/{slot}/{icon}");
        if (effect.Length > 0)
            tables.Need($"Skins/{slot}/{effect}");
        // A mask needs a single model, the same everywhere, and the materials in its row aren't
        // asked for as files.
        if (slot == SkinClass.Masks)
        {
            tables.Need($"Skins/Masks/{model}");
            return;
        }

        // Other classes need the model and each material once per place. A costume "Coat" with the
        // material "Citrus" asks for four files: Skins/Lobby/Costumes/Citrus,
        // Skins/Lobby/Costumes/Coat and the same two under InGame.
        foreach (var place in (string[])["Lobby", "InGame"])
        {
            foreach (var thing in links.Select(link => link.Right).Append(model))
                tables.Need($"Skins/{place}/{slot}/{thing}");
        }
    }
}
