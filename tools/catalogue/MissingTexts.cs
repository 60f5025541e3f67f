using System.Text;
using System.Text.Json;
using Sixfold.Game.Data;

namespace Sixfold.Catalogue;

/// <summary>Items whose name or description a language lacks; the game shows the English text or the table's name meanwhile.</summary>
internal static class MissingTexts
{
    private const string Name = "ids_arsenal_item_";
    private const string Info = "ids_arsenal_item_info_";

    // Money explains itself, and a charge is told by what it belongs to.
    private static readonly DBItemType[] WithoutInfo = [DBItemType.Ammo, DBItemType.Resource];

    /// <summary>Null when a file can't be read; the problems then say where.</summary>
    public static string? Write(Tables tables, string content)
    {
        var items = tables["Item"].FindAll(item => HasOwnName(tables, item)).DistinctBy(Key).ToList();
        var text = new StringBuilder();
        foreach (var file in Directory.EnumerateFiles(Path.Combine(content, "Localization"), "text_*.json").Order(StringComparer.Ordinal))
        {
            if (ReadIds(file, tables.Problems) is not { } ids)
                continue;
            var missing = items.Where(item => !ids.Contains(Name + Key(item))).Select(item => $"{item["name"]} ({Key(item)})")
                .Concat(items.Where(item => !WithoutInfo.Contains(Type(item)) && !ids.Contains(Info + Key(item))).Select(item => $"what {item["name"]} ({Key(item)}) is"))
                .ToList();
            if (missing.Count > 0)
                text.AppendLine($"{Path.GetFileNameWithoutExtension(file)} doesn't name {string.Join(", ", missing)}");
        }

        return tables.Problems.Count > 0 ? null : text.Length > 0 ? text.ToString() : $"Every language names all {items.Count} items.{Environment.NewLine}";
    }

    /// <summary>Higher levels are called like the first one, and the paint that a weapon comes in has no name.</summary>
    private static bool HasOwnName(Tables tables, Record item) => Type(item) switch
    {
        DBItemType.WeaponUpgrade => tables["Weapon"].Exists(weapon => weapon.Int("idItem") == item.Id),
        DBItemType.Armor => tables["Armor"].Exists(armour => armour.Int("idItem") == item.Id),
        DBItemType.WeaponSkin => !tables["WeaponSkins"].Exists(skin => skin.Id == item.Id && skin.Flag("isDefault")),
        _ => true,
    };

    /// <summary>A paint has one text for all weapons that wear it, by its name.</summary>
    private static string Key(Record item) => Type(item) == DBItemType.WeaponSkin ? item["name"] : item["id"];

    private static DBItemType Type(Record item) => (DBItemType)item.Int("idItemType");

    private static HashSet<string?>? ReadIds(string file, Problems problems)
    {
        try
        {
            using var json = JsonDocument.Parse(File.ReadAllText(file));
            return [.. json.RootElement.EnumerateArray().Select(text => text.GetProperty("id").GetString())];
        }
        catch (JsonException error)
        {
            // The message ends with its own count of lines, from 0.
            problems.Add(file, (int)(error.LineNumber ?? 0) + 1, error.Message.Split(" LineNumber:")[0]);
        }
        catch (Exception error) when (error is InvalidOperationException or KeyNotFoundException)
        {
            problems.Add(file, "must be a list of texts with an \"id\" each");
        }
        return null;
    }
}
