using System.Globalization;

namespace Sixfold.Game.Data;

/// <summary>Lists that one stored field holds as text, divided by ';'. Parts that are no number are left out.</summary>
internal static class NumberList
{
    public static List<int> Read(string text)
    {
        var numbers = new List<int>();
        foreach (var part in text.Split(';'))
        {
            if (int.TryParse(part, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number))
                numbers.Add(number);
        }

        return numbers;
    }
}
