using Sixfold.Game.Data;

namespace Sixfold.Catalogue;

/// <summary>
/// The catalogue while it is being read. Rows refer to each other by name, whatever the order of the files, so
/// references are settled after all rows are there.
/// </summary>
internal sealed class Tables(string folder, Problems problems)
{
    private readonly List<TextTable> texts = [];
    private readonly List<Action> references = [];

    /// <summary>The stored tables by name, in the order in which the game loads them.</summary>
    public IReadOnlyDictionary<string, List<Record>> All { get; } = new OrderedDictionary<string, List<Record>>
    {
        ["Item"] = [],
        ["Weapon"] = [],
        ["WeaponUpgrade"] = [],
        ["PlayerRank"] = [],
        ["WeaponAccessories"] = [],
        ["WeaponSkins"] = [],
        ["Armor"] = [],
        ["ArmorUpgrade"] = [],
        ["Consumable"] = [],
        ["Chests"] = [],
        ["Skins"] = [],
        ["Collections"] = [],
    };

    public Problems Problems => problems;

    /// <summary>Items by the name that other rows use; the levels of a weapon or armour piece above the first as "Name+1".</summary>
    public Dictionary<string, Record> Items { get; } = [];

    public Dictionary<string, Record> Weapons { get; } = [];

    public Dictionary<string, Record> Armours { get; } = [];

    /// <summary>The picture that stands for an item in a case, by item id.</summary>
    public Dictionary<int, string> ItemIcons { get; } = [];

    /// <summary>Content that rows name.</summary>
    public SortedSet<string> NeededFiles { get; } = new(StringComparer.Ordinal);

    public List<Record> this[string table] => All[table];

    public Record? FindItem(int id) => this["Item"].Find(item => item.Id == id);

    public string PathOf(string name) => Path.Combine(folder, name + ".txt");

    /// <summary>A model of the game, which need not be there yet.</summary>
    public string PathOfModel(string name) => Path.Combine(folder, "..", "Models", name + ".glb");

    public List<TextRow> Read(string name)
    {
        var text = new TextTable(PathOf(name), problems);
        texts.Add(text);
        return text.Rows;
    }

    public Record Add(string table, int id, TextRow source, string idColumn = "id")
    {
        var record = new Record(id, source);
        if (id <= 0)
            source.Error(idColumn, "an id is 1 or more");
        else if (this[table].Exists(other => other.Id == id))
            Later(() => source.Error(idColumn, $"the id {id} is taken; {FreeId(table, source.Highest(idColumn) + 1)} is free"));
        else
            this[table].Add(record);
        return record;
    }

    /// <summary>Above all that the file has had: gaps may be ids that players' records still hold.</summary>
    private int FreeId(string table, int first) => Enumerable.Range(first, int.MaxValue - first).First(id => !this[table].Exists(other => other.Id == id));

    /// <summary>Adds the item that a row of any table describes in the columns they all share.</summary>
    /// <param name="key">What other rows call it; <paramref name="name"/> when left out.</param>
    /// <param name="offset">Added to the row's id, where it describes several items.</param>
    public Record AddItem(TextRow row, DBItemType type, string name, string? key = null, string idColumn = "item", int offset = 0)
    {
        var item = Add("Item", row.Int(idColumn) + offset, row, idColumn)
            .Set("idItemType", type)
            .Set("idSlotType", row.Word("slot", SlotType.Primary))
            .Set("requiredRank", row.Int("rank", 1))
            .Set("code", key ?? name)
            .Set("name", name)
            .Set("description", row.Text("description"))
            .Set("cost", row.Int("price"))
            .Set("cardCost", row.Int("cardValue"))
            .Set("idMoneyType", row.Word("currency", MoneyType.None))
            .Set("isHidden", row.Flag("hidden"))
            .Set("orderNum", row.Int("order"))
            .Set("idItemRarity", row.Word("rarity", ItemRarity.Common))
            .Set("collection", 0);
        if (name.Length == 0)
            row.Error("name", "an item needs a name");
        else if (!Items.TryAdd(key ?? name, item))
            row.Error("name", $"another item is called \"{key ?? name}\"");
        return item;
    }

    public void Later(Action settleReference) => references.Add(settleReference);

    public void Need(string path) => NeededFiles.Add(path);

    public void Finish()
    {
        foreach (var settle in references)
            settle();
        foreach (var text in texts)
            text.CheckColumns();
        foreach (var records in All.Values)
            records.Sort((left, right) => left.Id.CompareTo(right.Id));
    }
}
