using System.Text.Json;

namespace Sixfold.Play;

/// <summary>What whoever passes a published game on must pass on with it.</summary>
public sealed class LicenceTests
{
    [Fact]
    public void Every_library_in_the_program_is_named_with_its_licence()
    {
        using var program = JsonDocument.Parse(File.ReadAllText(Path.ChangeExtension(PlayedGame.Program, ".deps.json")));
        var named = File.ReadAllText(Path.Combine(Path.GetDirectoryName(PlayedGame.Program)!, "../../../Licences/Libraries.txt"));
        var libraries = program.RootElement.GetProperty("libraries").EnumerateObject()
            .Where(library => library.Value.GetProperty("type").GetString() == "package")
            .Select(library => library.Name.Split('/')[0]);
        Assert.DoesNotContain(libraries, library => !IsNamed(library, named));
    }

    /// <summary>Packages of one family bear its name in front: "Silk.NET" stands for "Silk.NET.Core" too.</summary>
    private static bool IsNamed(string library, string text)
    {
        var words = text.Split([' ', ',', '\n', '\r'], StringSplitOptions.RemoveEmptyEntries);
        return Array.Exists(words, word => word == library || (word.Length > 4 && library.StartsWith(word + ".", StringComparison.Ordinal)));
    }
}
