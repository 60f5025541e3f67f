using System.Text.RegularExpressions;
using Sixfold.Game.Tests.Data;

namespace Sixfold.Game.Tests.Core;

/// <summary>The folders of src/Game name each other as the table in ARCHITECTURE allows.</summary>
public sealed partial class DirectionTests
{
    private static readonly string Game = Path.Combine(Repository.Root, "src", "Game");

    [Fact]
    public void A_folder_names_only_those_of_its_own_row_and_of_those_above()
    {
        var rows = ReadRows();
        var files = Directory.GetDirectories(Game).Where(static folder => Path.GetFileName(folder) is not ("bin" or "obj"))
            .SelectMany(static folder => Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories)).ToList();
        // A file is called like its type.
        var types = files.Select(static file => (FolderOf(file), Path.GetFileName(file).Split('.')[0])).ToHashSet();

        Assert.Equal(types.Select(static type => type.Item1).Distinct().Order(), rows.Keys.Order());
        var wrong = string.Join('\n',
            from file in files
            from line in File.ReadLines(file).Index()
            from name in Name().Matches(line.Item)
            let folder = name.Groups["folder"].Value
            where name.Groups["type"] is { Success: false } || types.Contains((folder, name.Groups["type"].Value))
            where rows[folder] > rows[FolderOf(file)]
            select $"{Path.GetRelativePath(Repository.Root, file)}:{line.Index + 1} names {folder}");
        Assert.True(wrong == "", wrong);
    }

    private static string FolderOf(string file) => Path.GetRelativePath(Game, file).Split(Path.DirectorySeparatorChar)[0];

    /// <summary>The row of each folder, counted from the top.</summary>
    private static Dictionary<string, int> ReadRows() => File.ReadLines(Path.Combine(Repository.Root, "ARCHITECTURE.md"))
        .SkipWhile(static line => !line.StartsWith("| folders ", StringComparison.Ordinal)).Skip(2).TakeWhile(static line => line.StartsWith('|'))
        .SelectMany(static (line, row) => Quoted().Matches(line.Split('|')[1]).Select(match => (match.Groups[1].Value, row)))
        .ToDictionary();

    /// <summary>What a using line names, and a type with its folder before it.</summary>
    [GeneratedRegex(@"Sixfold\.Game\.(?<folder>\w+)|(?<![\w.])(Game\.)?(?<folder>[A-Z]\w*)\.(?<type>[A-Z]\w*)")]
    private static partial Regex Name();

    [GeneratedRegex("`(\\w+)`")]
    private static partial Regex Quoted();
}
