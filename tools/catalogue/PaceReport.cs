using System.Globalization;
using System.Text;
using System.Xml.Linq;

namespace Sixfold.Catalogue;

/// <summary>On which day somebody who wins every other match reaches the ranks and the levels of the season, by how much he plays.</summary>
internal static class PaceReport
{
    // What a match brings him on the whole.
    private const float Rating = 98;
    private const float Kills = 6.6f;

    private static readonly int[] MatchesPerDay = [10, 5, 3];

    public static string Write(Tables tables, string content)
    {
        var text = new StringBuilder($"The day on which a plain player gets there, with {string.Join(", ", MatchesPerDay)} matches a day:").AppendLine();
        foreach (var rank in tables["PlayerRank"].Skip(1))
            Add($"rank {rank.Id}, {rank["name"]}", rank.Int("raiting") / Rating);
        var levels = XDocument.Load(Path.Combine(content, "Settings", "DataSets", "BattleSeasonSetting.xml")).Descendants("Level")
            .OrderBy(level => (int)level.Attribute("level")!).ToList();
        // A level begins where the one before is complete.
        for (var number = 10; number <= levels.Count; number += 10)
            Add($"season level {number}", (int)levels[number - 2].Attribute("killsCount")! / Kills);
        return text.ToString();

        void Add(string goal, float matches)
        {
            text.Append(CultureInfo.InvariantCulture, $"  {goal,-28}");
            foreach (var day in MatchesPerDay)
                text.Append(CultureInfo.InvariantCulture, $"{1 + (int)(matches / day),6}");
            text.AppendLine();
        }
    }
}
