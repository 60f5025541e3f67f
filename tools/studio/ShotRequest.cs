/*
 * Turns the command line into one immutable record of what to draw, where to write it and how to
 * look at it. Parse takes the first two words as the paths and the rest as pairs of option and
 * value, with Number and Place reading the values. An accepted pair replaces the record by a
 * changed copy, so settings that are not named keep their defaults. A single pair that cannot be
 * read makes the whole result null, not a half-filled request.
 */
using System.Globalization;
using System.Numerics;

namespace Sixfold.Shot;

/// <summary>What to draw, from the command line.</summary>
internal sealed record ShotRequest(string Path, string Output)
{
    public const string Usage = """
        shot PATH OUT.png [--size WxH] [--time SECONDS] [--turn DEGREES] [--eye X,Y,Z --look X,Y,Z] [--plan METRES]
          PATH    a model, template, view or scene: its path below content/, or a file
          --time  lets it live so long before the picture is taken
          --turn  looks from another side
          --eye   stands there and looks at the other place, or straight ahead
          --plan  a level from straight above, so many metres across, with what players and bots look for in it
          --weapons side|idle|aim|use|reload|inspect
                  weapons beside each other, from the side or in the player's own hands; PATH is All or names divided by commas,
                  --size that of each picture, --time how long they have been doing it
        """;

    public int Width { get; private init; } = 1280;

    public int Height { get; private init; } = 720;

    public float Time { get; private init; } = 0.1f;

    public float Turn { get; private init; }

    /// <summary>Where the camera stands; null leaves it to the scene.</summary>
    public Vector3? Eye { get; private init; }

    public Vector3? Look { get; private init; }

    /// <summary>Metres across a plan from above; 0 for an ordinary picture.</summary>
    public float Plan { get; private init; }

    /// <summary>How weapons are shown; null for anything else.</summary>
    public string? Weapons { get; private init; }

    /// <summary>Null when the words make no sense.</summary>
    public static ShotRequest? Parse(string[] words)
    {
        // Two paths and then pairs always make an even count, so five words mean that an option
        // lacks its value.
        if (words.Length < 2 || words.Length % 2 != 0)
            return null;
        var request = new ShotRequest(words[0], words[1]);
        // An option given twice is no error: the later pair wins, because it changes the copy that
        // the earlier one made.
        for (var i = 2; i < words.Length; i += 2)
        {
            // Split before the option is known, but only --size uses it: "640x480" gives two
            // parts, while "640" gives one and ends at the null below.
            var size = words[i + 1].Split('x');
            if (words[i] == "--size" && size.Length == 2 && int.TryParse(size[0], out var width) && int.TryParse(size[1], out var height) && width > 0 && height > 0)
                request = request with { Width = width, Height = height };
            else if (words[i] == "--time" && Number(words[i + 1]) is { } time and >= 0)
                request = request with { Time = time };
            else if (words[i] == "--turn" && Number(words[i + 1]) is { } turn)
                request = request with { Turn = turn };
            else if (words[i] == "--eye" && Place(words[i + 1]) is { } eye)
                request = request with { Eye = eye };
            else if (words[i] == "--look" && Place(words[i + 1]) is { } look)
                request = request with { Look = look };
            else if (words[i] == "--plan" && Number(words[i + 1]) is { } plan and > 0)
                request = request with { Plan = plan };
            else if (words[i] == "--weapons" && words[i + 1] is "side" or "idle" or "aim" or "use" or "reload" or "inspect")
                request = request with { Weapons = words[i + 1] };
            else
                return null;
        }
        return request;
    }

    /// <summary>
    /// Needs exactly three numbers, in the order X, Y, Z: "0,1.7,-3" is a place, "0,1.7" is null.
    /// </summary>
    private static Vector3? Place(string word) =>
        word.Split(',') is [var x, var y, var z] && Number(x) is { } right && Number(y) is { } up && Number(z) is { } back ? new Vector3(right, up, back) : null;

    /// <summary>
    /// The invariant culture makes "0.5" a half even on a machine that writes decimals with a
    /// comma.
    /// </summary>
    private static float? Number(string word) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : null;
}
