using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Sixfold.Game.Data;
using Sixfold.Game.Tests.Data;
using SkiaSharp;
using Xunit.Abstractions;

namespace Sixfold.Game.Tests.Ui;

public sealed partial class LocaleFilesTests(ITestOutputHelper output)
{
    /// <summary>Items without a text show the catalogue's name.</summary>
    private const string ItemNames = "ids_arsenal_item_";

    private static readonly Dictionary<string, string> English = Read("EN");

    public static TheoryData<string> OtherLanguages => [.. Directory.GetFiles(Folder, "text_*.json")
        .Select(file => Path.GetFileNameWithoutExtension(file)["text_".Length..]).Where(code => code != "EN").Order()];

    private static string Folder => Path.Combine(Repository.Root, "content", "Localization");

    [Fact]
    public void English_has_every_text_that_code_and_content_name()
    {
        var files = Directory.EnumerateFiles(Path.Combine(Repository.Root, "src"), "*.cs", SearchOption.AllDirectories)
            .Concat(Directory.EnumerateFiles(Path.Combine(Repository.Root, "content"), "*.xml", SearchOption.AllDirectories))
            .Where(file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}"));
        var missing = new SortedSet<string>();
        foreach (var file in files)
            foreach (var groups in Id().Matches(File.ReadAllText(file)).Select(match => match.Groups))
            {
                var id = groups[1].Value;
                if (id == ItemNames)
                    continue;
                // The beginning of a family, such as "ids_rank" before a number.
                var isFamily = groups[2].Value == "{" || id.EndsWith('_') || English.ContainsKey(id + "1");
                if (isFamily ? !English.Keys.Any(known => known.StartsWith(id, StringComparison.Ordinal)) : !English.ContainsKey(id))
                    missing.Add($"{id} in {Path.GetRelativePath(Repository.Root, file)}");
            }
        Assert.True(missing.Count == 0, "text_EN.json lacks " + string.Join(", ", missing));
    }

    /// <summary>Nobody could choose a file that isn't listed, and its own name is the only one that its readers know.</summary>
    [Fact]
    public void Every_language_is_listed_with_its_own_name()
    {
        Assert.Equal(OtherLanguages.Append("EN").Order(), GameSettings.AllLanguages.Select(static language => language.Code).Order());
        Assert.All(GameSettings.AllLanguages, static language => Assert.Contains($"ids_language_{language.Code}", English.Keys));
    }

    /// <summary>Another machine may have no font that helps out.</summary>
    [Fact]
    public void The_games_own_fonts_have_every_letter()
    {
        var fonts = Directory.GetFiles(Path.Combine(Repository.Root, "content", "Fonts"), "*.?tf").Select(static file => new SKFont(SKTypeface.FromFile(file))).ToList();
        Assert.All(OtherLanguages.Append("EN"), code => Assert.Empty(Read(code).Values.SelectMany(static text => text.EnumerateRunes())
            .Where(letter => !Rune.IsControl(letter) && !fonts.Exists(font => font.ContainsGlyph(letter.Value))).Distinct()));
    }

    /// <summary>An open brace would throw in the middle of a screen.</summary>
    [Fact]
    public void Every_text_can_be_filled_in() =>
        Assert.All(OtherLanguages.Append("EN").SelectMany(code => Read(code)), text => CompositeFormat.Parse(text.Value));

    /// <summary>What a language lacks shows in English; the output lists it for whoever translates next.</summary>
    [Theory]
    [MemberData(nameof(OtherLanguages))]
    public void Other_languages_say_the_same_with_the_same_placeholders(string code)
    {
        var texts = Read(code);
        Assert.Empty(texts.Keys.Except(English.Keys));
        Assert.All(texts, text => Assert.Equal(Placeholders(English[text.Key]), Placeholders(text.Value)));
        output.WriteLine($"{code} lacks {string.Join(" ", English.Keys.Except(texts.Keys).Where(static id => !id.StartsWith("ids_language_", StringComparison.Ordinal)))}");
    }

    private static SortedSet<string> Placeholders(string text) => [.. Placeholder().Matches(text).Select(match => match.Value)];

    private static Dictionary<string, string> Read(string code)
    {
        using var json = JsonDocument.Parse(File.ReadAllText(Path.Combine(Folder, $"text_{code}.json")));
        return json.RootElement.EnumerateArray().ToDictionary(e => e.GetProperty("id").GetString()!, e => e.GetProperty("text").GetString()!);
    }

    [GeneratedRegex("""(?<=["; ])(ids_\w*)([{"; ])""")]
    private static partial Regex Id();

    [GeneratedRegex(@"\{\d")]
    private static partial Regex Placeholder();
}
