/*
 * Turns the rows of items, ranks, cases and collections into the records that the database stores.
 * Rows are read in one pass, but cases and collections name items that other rows or readers may
 * add later. ReadCase and ReadCollection therefore add their record at once and hand the part that
 * looks up items to tables.Later, which fills in the lists on that same record. Files that rows
 * name are noted with tables.Need, for the report of missing files.
 */
using System.Globalization;
using Sixfold.Game.Data;

namespace Sixfold.Catalogue;

/// <summary>Plain items, ranks, cases with their loot, and collections.</summary>
internal static class RewardReader
{
    public static void Read(Tables tables)
    {
        foreach (var row in tables.Read("Items"))
        {
            var item = tables.AddItem(row, row.NeededWord<DBItemType>("type"), row.Text("name"), idColumn: "id");
            if (row.Text("icon") is not { Length: > 0 } icon)
                continue;
            tables.ItemIcons[item.Id] = icon;
            tables.Need(icon);
        }

        foreach (var row in tables.Read("Ranks"))
            ReadRank(tables, row);

        // Loot is read before the cases because each case picks its own entries from this list.
        var loot = tables.Read("CaseLoot");
        var cases = new Dictionary<string, Record>();
        foreach (var row in tables.Read("Cases"))
            ReadCase(tables, row, cases, loot);
        // The result isn't used; the lookup is there to check that the case exists. ReadCase picks
        // loot by the name of its case, so an entry with an unknown name would belong to none and
        // go unnoticed.
        foreach (var row in loot)
            row.NeededReference("case", cases);

        foreach (var row in tables.Read("Collections"))
            ReadCollection(tables, row);
    }

    private static void ReadRank(Tables tables, TextRow row)
    {
        var rewards = row.Pairs("rewards", TextRow.Word<MoneyType>, TextRow.Whole, "SoftCurrency:100");
        // One pair with a real currency and an amount above 0 is enough; "None:100" or
        // "SoftCurrency:0" alone is not.
        if (!Array.Exists(rewards, reward => reward.Left != MoneyType.None && reward.Right > 0))
            row.Error("rewards", "a won match must pay something");

        // The stored names are spelt "raiting" and "minRaiting", and Rules and PaceReport read
        // them so. The two reward lists run in parallel: the count at a position belongs to the
        // currency at the same position.
        tables.Add("PlayerRank", row.Int("id"), row)
            .Set("code", row.Text("name"))
            .Set("name", row.Text("name"))
            .Set("idMedia", 0)
            .Set("raiting", row.Int("rating"))
            .Set("minRaiting", row.Int("floor"))
            .Set("minCountOnWin", 0)
            .Set("maxCountOnWin", 0)
            .Set("percentBonusRewardOnWin", row.Int("cardPercent"))
            .Set("killBonus", row.Number("kill"))
            .Set("assistBonus", row.Number("assist"))
            .Set("headshotBonus", row.Number("headshot"))
            .Set("mvpBonus", row.Number("mvp"))
            .Set("victoryBonus", row.Number("victory"))
            .Set("rewardMoneyTypes", Join(rewards.Select(reward => (int)reward.Left)))
            .Set("rewardMoneyCounts", Join(rewards.Select(reward => reward.Right)));
    }

    private static void ReadCase(Tables tables, TextRow row, Dictionary<string, Record> cases, List<TextRow> loot)
    {
        var name = row.Text("name");
        var model = row.Text("model");
        var icon = row.Text("icon") is { Length: > 0 } file ? $"Textures/Cases/{file}" : "";
        var item = tables.AddItem(row, DBItemType.Chest, name);
        var chest = tables.Add("Chests", row.Int("id"), row)
            .Set("idItem", item.Id)
            .Set("chestPrefab", model)
            .Set("chestIcon", icon)
            .Set("chestType", row.NeededWord<ChestType>("type"));
        // With a repeated name the first case stays in the dictionary, where Add would throw.
        cases.TryAdd(name, chest);
        if (model.Length > 0)
            tables.Need($"Cases/{model}");
        if (icon.Length > 0)
            tables.Need(icon);
        tables.ItemIcons[item.Id] = icon;

        // Waits for the items and icons of all cases, since a case's entries may name things from
        // rows not yet read.
        tables.Later(() =>
        {
            var entries = loot.Where(entry => entry.Text("case") == name).ToList();
            // An item that isn't found becomes 0 rather than being left out, so that all lists
            // keep the same length.
            var items = entries.ConvertAll(entry => entry.NeededReference("item", tables.Items)?.Id ?? 0);
            // Position by position the lists describe one entry: the items 439 and 20 with the
            // counts 1 and 5 become "439;20" and "1;5".
            chest
                .Set("itemIdsList", Join(items))
                .Set("itemsCountList", Join(entries.Select(entry => entry.Int("count", 1))))
                .Set("rouletteWeightList", Join(entries.Select(entry => entry.Number("roulette"))))
                .Set("dropWeightList", Join(entries.Select(entry => entry.Number("drop"))))
                .Set("iconPaths", string.Join(';', items.Select(id => tables.ItemIcons.GetValueOrDefault(id, ""))));
            Rules.CheckLoot(tables, row, entries);
        });
    }

    private static void ReadCollection(Tables tables, TextRow row)
    {
        var name = row.Text("name");
        var item = tables.AddItem(row, DBItemType.Collection, name);
        var small = $"Textures/Collections/{row.NeededText("icon")}";
        // The icon "Fire" calls for two pictures, Fire and FireBig.
        var big = $"{small}Big";
        var collection = tables.Add("Collections", row.Int("id"), row)
            .Set("idItem", item.Id)
            .Set("smallIconPath", small)
            .Set("bigIconPath", big);
        tables.Need(small);
        tables.Need(big);

        tables.Later(() =>
        {
            var members = new List<int>();
            foreach (var member in row.Text("items").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            {
                // Looks members up by name; unknown and hidden items get the same error.
                if (!tables.Items.TryGetValue(member, out var found) || found.Flag("isHidden"))
                {
                    row.Error("items", $"\"{member}\" is not the name of a visible item");
                }
                else if (found == item || found.Int("collection") != 0)
                {
                    row.Error("items", $"\"{member}\" can't be in this collection: an item is in one at most");
                }
                else
                {
                    members.Add(found.Id);
                    // Marks the item as taken at once, so that naming it again, here or in another
                    // collection, fails the check above.
                    found.Set("collection", collection.Id);
                }
            }

            collection.Set("itemsIdsList", Join(members));
        });
    }

    /// <summary>
    /// The invariant culture keeps the point in fractions: 0.5 and 2 become "0.5;2" on any machine.
    /// </summary>
    private static string Join<T>(IEnumerable<T> values) where T : IFormattable =>
        string.Join(';', values.Select(value => value.ToString(null, CultureInfo.InvariantCulture)));
}
