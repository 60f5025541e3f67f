using System.Globalization;
using System.Text;

namespace Sixfold.Server.Backend;

/// <summary>What can be a player's name, and which names look the same to others.</summary>
internal static class PlayerNames
{
    private const int MaxLength = 64;

    /// <summary>Accents on one letter, as some languages need. More of them would cover the neighbouring text.</summary>
    private const int MaxMarks = 3;

    /// <summary>Letters that most fonts don't show although their category says so, and the halves of Korean syllables.</summary>
    private static readonly (int First, int Last)[] Invisible =
    [
        (0x034f, 0x034f), (0x1100, 0x11ff), (0x17b4, 0x17b5), (0x180b, 0x180f), (0x2800, 0x2800), (0x3164, 0x3164), (0xfe00, 0xfe0f),
        (0xffa0, 0xffa0), (0xe0100, 0xe01ef),
    ];

    /// <summary>Letters that include an accent. The framework can take them apart only on machines with a language library.</summary>
    private static readonly Lazy<Dictionary<char, (char Letter, char Accent)>> Accents = new(ReadAccents);

    /// <summary>
    /// Letters of other scripts that look like a Latin one, each before its double, as capitals and as small letters. Those that do in one case
    /// alone stay themselves, or real names of those scripts would become the same. The last one is the Turkish small letter of "I".
    /// </summary>
    private static readonly Dictionary<char, char> Doubles =
        "АA ЕE ІI ЈJ ОO РP ԚQ СC ЅS УY ԜW ХX ΟO ΡP ϹC ͿJ ⅠI ⅤV ⅩX ⅬL ⅭC ⅮD ⅯM ıI".Split(' ').ToDictionary(static pair => pair[0], static pair => pair[1]);

    /// <summary>The name as it is stored: without blanks around it, and one between its words.</summary>
    public static string Trim(string name) => string.Join(' ', name.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));

    /// <param name="name">Trimmed.</param>
    public static bool IsName(string name) => name.Length <= MaxLength && IsWellFormed(name) && KeyOf(name).Length > 0 && name.EnumerateRunes().All(IsAllowed) && !IsTower(name);

    /// <summary>
    /// A key that is the same for all names that look alike: upper or lower case, written accents, invisible signs and the script of a
    /// letter make no difference.
    /// </summary>
    public static string KeyOf(string name)
    {
        var key = new StringBuilder();
        var marks = new List<char>();
        foreach (var letter in Trim(name).EnumerateRunes().Where(letter => !IsJoiner(letter) && !IsInvisible(letter)))
        {
            // Wide letters, as used in Chinese text, count as the plain ones.
            var plain = letter.Value is >= 0xff01 and <= 0xff5e ? new Rune(letter.Value - 0xfee0) : letter;
            if (IsAccent(plain.Value))
            {
                marks.Add((char)plain.Value);
                continue;
            }

            EndLetter();
            while (plain.IsBmp && Accents.Value.TryGetValue((char)plain.Value, out var parts))
            {
                marks.Add(parts.Accent);
                plain = new Rune(parts.Letter);
            }

            key.Append(plain);
        }

        EndLetter();
        return string.Concat(key.ToString().ToUpperInvariant().Select(static letter => Doubles.GetValueOrDefault(letter, letter)));

        void EndLetter()
        {
            // The Turkish capital of "i" has a dot as well.
            if (key.Length > 0 && key[^1] is 'I' or 'i')
                marks.Remove('\u0307');
            // An accent above and one below look the same in either order.
            marks.Sort();
            key.Append([.. marks]);
            marks.Clear();
        }
    }

    private static bool IsTower(string name)
    {
        var marks = 0;
        foreach (var letter in name.EnumerateRunes())
        {
            marks = Rune.GetUnicodeCategory(letter) is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark ? marks + 1 : IsJoiner(letter) ? marks : 0;
            if (marks > MaxMarks)
                return true;
        }

        return false;
    }

    private static bool IsAccent(int letter) => letter is >= 0x300 and <= 0x36f;

    private static Dictionary<char, (char Letter, char Accent)> ReadAccents()
    {
        using var file = new StreamReader(typeof(PlayerNames).Assembly.GetManifestResourceStream("Accents.txt")!);
        return file.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries)
            .Where(line => line[0] != '#')
            .Select(line => line.Split(' '))
            .SelectMany(line => line.Skip(1).Select(pair => (Whole: pair[1], Letter: pair[0], Accent: (char)int.Parse(line[0], NumberStyles.HexNumber, CultureInfo.InvariantCulture))))
            .ToDictionary(found => found.Whole, found => (found.Letter, found.Accent));
    }

    private static bool IsWellFormed(string name) => !name.EnumerateRunes().Contains(Rune.ReplacementChar);

    /// <summary>Joins or parts its neighbours, as some scripts and emoji need, and shows nothing itself.</summary>
    private static bool IsJoiner(Rune letter) => letter.Value is 0x200c or 0x200d or 0xfe0e or 0xfe0f;

    private static bool IsInvisible(Rune letter) => Array.Exists(Invisible, range => letter.Value >= range.First && letter.Value <= range.Last);

    /// <summary>Refuses signs that turn the direction of the text around them, and invisible ones by which a second "Ann" could be made.</summary>
    private static bool IsAllowed(Rune letter) => IsJoiner(letter) || (!IsInvisible(letter) && Rune.GetUnicodeCategory(letter) is not (
        UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator or UnicodeCategory.ParagraphSeparator
        or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned));
}
