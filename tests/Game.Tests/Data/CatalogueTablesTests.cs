extern alias compiler;

using compiler::Sixfold.Catalogue;

namespace Sixfold.Game.Tests.Data;

/// <summary>The tables of text as the build reads them: each case spoils the real ones in one place.</summary>
public sealed class CatalogueTablesTests : IDisposable
{
    private readonly TestFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData("WeaponLevels", "0.07", "soon", "MP5", "rate")]
    [InlineData("WeaponLevels", "Kestrel", "Kestral", "Kestral", "weapon")]
    [InlineData("WeaponLevels", " 442 ", " 448 ", "Wren", "item")]
    [InlineData("Weapons", "15  Kestrel", "16  Kestrel", "Kestrel", "id")]
    [InlineData("Weapons", "SniperRifle", "Sniper", "Heron", "class")]
    [InlineData("Weapons", "Facet", "Dot", "MP5", "charm")]
    [InlineData("WeaponSkins", "Heron    yes", "Heron    no", "Heron", "name")]
    [InlineData("Weapons", "AssaultRifle", "-", "Kestrel", "class")]
    [InlineData("WeaponSkins", "0:Citrus", "body:Citrus", "Citrus", "materials")]
    [InlineData("Collections", "Brick shirt", "First steps", "First steps", "items")]
    [InlineData("CaseLoot", "Bulwark", "Buckler", "Rare case", "item")]
    [InlineData("CaseLoot", "Bulwark", "Medkit charge", "Rare case", "item")]
    [InlineData("CaseLoot", "35    48", "35   -48", "Supply case", "drop")]
    [InlineData("Ranks", "1800", "180", "Sergeant", "rating")]
    [InlineData("Ranks", "SoftCurrency:60", "-", "Recruit", "rewards")]
    [InlineData("Skins", "5    150", "25    150", "Beekeeper", "rank")]
    public void A_broken_row_is_named_with_its_column(string table, string text, string spoilt, string row, string column)
    {
        Spoil(table, text, spoilt);

        var errors = Compile();

        Assert.Matches($@"Catalogue/\w+\.txt\(\d+\): error : row ""{row}"", column ""{column}""", errors);
    }

    /// <summary>A gun must leave something to be said for the others.</summary>
    [Theory]
    [InlineData("Common      17   1.6", "Common      34   1.6", "no gun defeats a player faster than Kestrel")]
    [InlineData("Epic        82   2.4", "Epic       102   2.4", "Heron defeats a player with one shot")]
    [InlineData("24   2.2        1   0.24       3     0.8", "20   2.2        1   0.24       6     2.2", "Wren does nothing better than Raven")]
    [InlineData("Common      24   2.2        1   0.24", "Common      14   2.2        1   0.24", "Wren is no match for any other Pistol")]
    [InlineData("Common    12.6   1.4", "Common     7.6   1.4", "MP5 of rank 3 shows the power")]
    public void A_gun_that_takes_the_worth_of_others_is_named(string numbers, string others, string complaint)
    {
        Spoil("WeaponLevels", numbers, others);

        Assert.Contains(complaint, Compile());
    }

    [Theory]
    [InlineData("Skins", "Masks", "Insignias", "Masks")]
    [InlineData("CaseLoot", "MP5     ", "Wren    ", "MP5")]
    [InlineData("Weapons", "yes   ", "no    ", "8 to 16")]
    [InlineData("Items", "HardCurrency", "KeysCurrency", "HardCurrency")]
    [InlineData("Version", "1", "", "above 54")]
    [InlineData("Ranks", "rating", "raiting", "raiting")]
    public void What_is_missing_as_a_whole_is_named_with_its_table(string table, string text, string spoilt, string named)
    {
        Spoil(table, text, spoilt);

        Assert.Contains(named, Compile());
    }

    [Theory]
    [InlineData("[\n  { \"id\": \"ids_a\" }\n  { \"id\": \"ids_b\" }\n]", @"text_EN\.json\(3\): error : ")]
    [InlineData("[ { \"text\": \"A\" } ]", @"text_EN\.json: error : ")]
    public void A_broken_file_of_texts_is_named(string text, string complaint)
    {
        Spoil("Version", "1", "1");
        Directory.CreateDirectory(Path.Combine(folder.Root, "Localization"));
        File.WriteAllText(Path.Combine(folder.Root, "Localization", "text_EN.json"), text);

        Assert.Matches(complaint, Compile());
    }

    [Theory]
    [InlineData("damage", "dammage")]
    [InlineData("439     3", "439 3")]
    public void What_makes_other_rows_look_wrong_is_told_alone(string text, string spoilt)
    {
        Spoil("WeaponLevels", text, spoilt);

        Assert.Single(Compile().Trim().Split('\n'));
    }

    private void Spoil(string table, string text, string spoilt)
    {
        var tables = Directory.CreateDirectory(Path.Combine(folder.Root, "Catalogue")).FullName;
        foreach (var file in Directory.GetFiles(Path.Combine(Repository.Root, "content", "Catalogue"), "*.txt"))
            File.Copy(file, Path.Combine(tables, Path.GetFileName(file)));

        var path = Path.Combine(tables, table + ".txt");
        var before = File.ReadAllText(path);
        Assert.Contains(text, before);
        File.WriteAllText(path, before.Replace(text, spoilt));
    }

    private string Compile()
    {
        var errors = new StringWriter();
        Assert.False(CatalogueCompiler.Run(folder.Root, null, TextWriter.Null, errors));
        return errors.ToString();
    }
}
