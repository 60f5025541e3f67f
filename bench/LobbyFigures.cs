using System.Globalization;
using Sixfold.Engine.Tests;

namespace Sixfold.Bench;

/// <summary>
/// Frames of the lobby with its menus, as a player without a graphics card begins: at the lowest options. Next to the frame at rest stands
/// the longest one while a screen opens and closes.
/// </summary>
public sealed class LobbyFigures : IFigure
{
    private const double MostMiddle = 33, MostLongest = 100;

    /// <summary>What is clicked to open each, and to get back.</summary>
    private static readonly string[] Tabs = ["Arsenal", "Skills", "Shop", "Storage", "Season", "Dog", "Settings"];

    public string Name => "lobby";

    public IEnumerable<Measure> Run()
    {
        using var folder = new TestFolder();
        // The first start makes the player, and the second one leads to the lobby.
        PlayedProgram.SkipLessons(folder.Root);
        string[] orders = ["wait LoadingLogo", "gone LoadingLogo 60", "wait Play 20", "sleep 3", "pace", "sleep 8", "pace"];
        var visits = Tabs.SelectMany(static tab => (string[])[$"click {tab}Tab", "sleep 1.5", "pace", "click LobbyTab", "sleep 1", "pace"]);
        var answers = PlayedProgram.Run(folder.Root, [.. orders, .. visits], "--size", "1280x720").Answers;

        yield return new Measure("lobby: a frame with its menus", Pace(answers[orders.Length - 1]).Middle, MostMiddle, "ms");
        for (var i = 0; i < Tabs.Length; i++)
        {
            var first = orders.Length + i * 6;
            yield return new Measure($"lobby: longest frame to {Tabs[i]} and back", Math.Max(Pace(answers[first + 2]).Longest, Pace(answers[first + 5]).Longest), MostLongest, "ms");
        }
    }

    private static (double Middle, double Longest) Pace(string answer)
    {
        var words = answer.Split(' ');
        return (double.Parse(words[1], CultureInfo.InvariantCulture), double.Parse(words[2], CultureInfo.InvariantCulture));
    }
}
