using System.Text.RegularExpressions;
using Sixfold.Game.Tests.Data;

namespace Sixfold.Game.Tests.Core;

/// <summary>Who names whom in src/Game, by folder as the table in ARCHITECTURE allows.</summary>
public sealed partial class DirectionTests
{
    private static readonly string Game = Path.Combine(Repository.Root, "src", "Game");

    private static readonly List<string> Files = [.. Directory.GetDirectories(Game).Where(static folder => Path.GetFileName(folder) is not ("bin" or "obj"))
        .SelectMany(static folder => Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories))];

    [Fact]
    public void A_folder_names_only_those_of_its_own_row_and_of_those_above()
    {
        var rows = ReadRows();
        // A file is called like its type.
        var types = Files.Select(static file => (FolderOf(file), Path.GetFileName(file).Split('.')[0])).ToHashSet();

        Assert.Equal(types.Select(static type => type.Item1).Distinct().Order(), rows.Keys.Order());
        var wrong = string.Join('\n',
            from file in Files
            from line in File.ReadLines(file).Index()
            from name in Name().Matches(line.Item)
            let folder = name.Groups["folder"].Value
            where name.Groups["type"] is { Success: false } || types.Contains((folder, name.Groups["type"].Value))
            where rows[folder] > rows[FolderOf(file)]
            select $"{Path.GetRelativePath(Repository.Root, file)}:{line.Index + 1} names {folder}");
        Assert.True(wrong == "", wrong);
    }

    /// <summary>Or the test above would look for the wrong names.</summary>
    [Fact]
    public void A_namespace_is_called_like_its_folder() => Assert.Empty(
        Files.Where(static file => !File.ReadLines(file).Contains($"namespace Sixfold.Game.{FolderOf(file)};")).Select(static file => Path.GetRelativePath(Game, file)));

    /// <summary>Their services are registered, but nothing asks for them.</summary>
    [Fact]
    public void What_is_only_for_those_who_build_on_the_game_is_named_nowhere_in_it()
    {
        var spare = Files.Where(static file => File.ReadAllText(file).Contains("Only for whoever builds on the game")).ToList();
        var used = Files.Except(spare).Where(static file => !file.Contains(Path.Combine("Boot", "Services"))).SelectMany(File.ReadLines)
            .Where(static line => !line.TrimStart().StartsWith("//", StringComparison.Ordinal))
            .Concat(Directory.GetFiles(Path.Combine(Repository.Root, "content"), "*.xml", SearchOption.AllDirectories).SelectMany(File.ReadLines))
            .SelectMany(static line => Word().Matches(line).Select(static word => word.Value)).ToHashSet();
        Assert.NotEmpty(spare);
        Assert.DoesNotContain(spare, file => used.Contains(Path.GetFileNameWithoutExtension(file)));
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

    [GeneratedRegex(@"\w+")]
    private static partial Regex Word();

    [GeneratedRegex("`(\\w+)`")]
    private static partial Regex Quoted();
}
