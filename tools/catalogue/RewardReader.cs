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
            var item = tables.AddItem(row, row.Word<DBItemType>("type"), row.Text("name"), idColumn: "id");
            if (row.Text("icon") is not { Length: > 0 } icon)
                continue;
            tables.ItemIcons[item.Id] = icon;
            tables.Need(icon, row.Text("name"));
        }

        foreach (var row in tables.Read("Ranks"))
            ReadRank(tables, row);

        var loot = tables.Read("CaseLoot");
        var cases = new Dictionary<string, Record>();
        foreach (var row in tables.Read("Cases"))
            ReadCase(tables, row, cases, loot);
        foreach (var row in loot)
            row.Reference("case", cases);

        foreach (var row in tables.Read("Collections"))
            ReadCollection(tables, row);
    }

    private static void ReadRank(Tables tables, TextRow row)
    {
        var rewards = row.Pairs("rewards");
        var types = new List<int>();
        var counts = new List<int>();
        foreach (var (currency, count) in rewards)
        {
            if (Enum.TryParse<MoneyType>(currency, out var type) && int.TryParse(count, NumberStyles.None, CultureInfo.InvariantCulture, out var number))
            {
                types.Add((int)type);
                counts.Add(number);
            }
            else
            {
                row.Error("rewards", $"\"{currency}:{count}\" is not a currency and an amount");
            }
        }

        tables.Add("PlayerRank", row.Int("id"), row)
            .Set("code", row.Text("name"))
            .Set("name", row.Text("name"))
            .Set("idMedia", 0)
            .Set("raiting", row.Int("rating"))
            .Set("minRaiting", row.Int("floor"))
            .Set("minCountOnWin", 0)
            .Set("maxCountOnWin", 0)
            .Set("percentBonusRewardOnWin", row.Int("winPercent"))
            .Set("killBonus", row.Number("kill"))
            .Set("assistBonus", row.Number("assist"))
            .Set("headshotBonus", row.Number("headshot"))
            .Set("mvpBonus", row.Number("mvp"))
            .Set("victoryBonus", row.Number("victory"))
            .Set("rewardMoneyTypes", string.Join(';', types))
            .Set("rewardMoneyCounts", string.Join(';', counts));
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
            .Set("chestType", row.Word<ChestType>("type"));
        cases.TryAdd(name, chest);
        if (model.Length > 0)
            tables.Need($"Cases/{model}", name);
        if (icon.Length > 0)
            tables.Need(icon, name);
        tables.ItemIcons[item.Id] = icon;

        tables.Later(() =>
        {
            var entries = loot.Where(entry => entry.Text("case") == name).ToList();
            var items = entries.ConvertAll(entry => entry.Reference("item", tables.Items)?.Id ?? 0);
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
        var small = $"Textures/Collections/{row.Text("icon")}";
        var big = $"{small}Big";
        var collection = tables.Add("Collections", row.Int("id"), row)
            .Set("idItem", item.Id)
            .Set("smallIconPath", small)
            .Set("bigIconPath", big);
        tables.Need(small, name);
        tables.Need(big, name);

        tables.Later(() =>
        {
            var members = new List<int>();
            foreach (var member in row.Text("items").Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            {
                if (!tables.Items.TryGetValue(member, out var found) || found.Flag("isHidden"))
                {
                    row.Error("items", $"\"{member}\" is not the name of a visible item");
                    continue;
                }

                members.Add(found.Id);
                found.Set("collection", collection.Id);
            }

            collection.Set("itemsIdsList", Join(members));
        });
    }

    private static string Join<T>(IEnumerable<T> values) where T : IFormattable =>
        string.Join(';', values.Select(value => value.ToString(null, CultureInfo.InvariantCulture)));
}
