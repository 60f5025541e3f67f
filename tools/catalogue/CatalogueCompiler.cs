namespace Sixfold.Catalogue;

/// <summary>From tables of text to the database that the game reads.</summary>
public static class CatalogueCompiler
{
    // Versions up to this one belong to players who learned the game before it had a tutorial.
    private const int LastVersionWithoutTutorial = 54;

    /// <summary>Checks the tables in content/Catalogue and the texts that name what is in them, and writes DB/game.db and DB/db_ver.txt.</summary>
    /// <param name="output">Null only checks.</param>
    /// <returns>False when a table breaks a rule or a file of texts can't be read: the errors then say where, and nothing is written.</returns>
    public static bool Run(string content, string? output, TextWriter report, TextWriter errors)
    {
        var problems = new Problems();
        var tables = new Tables(Path.Combine(content, "Catalogue"), problems);
        WeaponReader.Read(tables);
        WearReader.Read(tables);
        RewardReader.Read(tables);
        tables.Finish();
        if (problems.Count == 0)
            Rules.Check(tables);
        var version = ReadVersion(tables);
        var missingTexts = problems.Count == 0 ? MissingTexts.Write(tables, content) : null;

        if (problems.Count > 0)
        {
            problems.Print(errors);
            return false;
        }

        if (output != null)
        {
            var folder = Directory.CreateDirectory(Path.Combine(output, "DB")).FullName;
            DatabaseWriter.Write(tables, Path.Combine(folder, "game.db"));
            File.WriteAllText(Path.Combine(folder, "db_ver.txt"), version);
        }

        // A build only tells what is missing.
        if (output == null)
        {
            report.Write(FightReport.Write(tables));
            report.Write(PaceReport.Write(tables, content));
        }
        report.Write(MissingFiles.Write(tables, content));
        report.Write(missingTexts);
        return true;
    }

    private static string ReadVersion(Tables tables)
    {
        var file = tables.PathOf("Version");
        var version = File.Exists(file) ? File.ReadAllText(file).Trim() : "";
        if (!uint.TryParse(version, out var number) || number <= LastVersionWithoutTutorial)
            tables.Problems.Add(file, $"must hold a number above {LastVersionWithoutTutorial}");
        return version;
    }
}
