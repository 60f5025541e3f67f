/*
 * Turns text from content into a value of a wanted type, and reports unreadable text as a
 * FormatException that quotes it. Parse tries the types in a fixed order: built-in ones first,
 * then a type's own static Parse method found by reflection. Numbers does the splitting for
 * vectors and rotations and also serves other parsers directly. Everything is read with the
 * invariant culture, so content means the same on every machine.
 */
using System.Globalization;
using System.Numerics;
using System.Reflection;

namespace Sixfold.Engine;

/// <summary>Values as content writes them: "true", "0.5", "1 2 3", "#FFB52E", an enumeration's names.</summary>
public static class ValueText
{
    private static readonly CultureInfo Invariant = CultureInfo.InvariantCulture;

    /// <summary>Throws a <see cref="FormatException"/> that says what was expected.</summary>
    public static object? Parse(string text, Type type)
    {
        // An int? is read just as an int.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            return text;
        // The first fit decides the type: "2" gives an int, "0.5" a float, "true" a bool, and the
        // rest stays a string.
        if (type == typeof(object))
            return Guess(text);
        if (type == typeof(bool))
            return text switch { "true" or "True" or "1" => true, "false" or "False" or "0" => false, _ => throw Expected("true or false", text) };
        if (type.IsEnum)
            return ParseEnum(text, type);
        // The pattern "is var v" matches whatever it is given, so it only names the array; the
        // default branch is never taken.
        if (type == typeof(Vector2))
            return Numbers(text, 2) is var v ? new Vector2(v[0], v[1]) : default;
        if (type == typeof(Vector3))
            return Numbers(text, 3) is var v ? new Vector3(v[0], v[1], v[2]) : default;
        if (type == typeof(Vector4))
            return Numbers(text, 4) is var v ? new Vector4(v[0], v[1], v[2], v[3]) : default;
        // A rotation is written as three angles, not as the four components of a quaternion.
        if (type == typeof(Quaternion))
            return Numbers(text, 3) is var v ? Angles.ToRotation(new Vector3(v[0], v[1], v[2])) : default;
        if (type.IsPrimitive || type == typeof(decimal))
        {
            // It would be skipped, and "0,2" be 2.
            if (type != typeof(char) && text.Contains(','))
                throw Expected(NameOf(type), text);
            try
            {
                // "0.5" for an int fails by format and "300" for a byte by overflow; both end in
                // the same kind of message below.
                return Convert.ChangeType(text.Trim(), type, Invariant);
            }
            catch (Exception error) when (error is FormatException or OverflowException)
            {
                throw Expected(NameOf(type), text);
            }
        }
        // Lets a class such as Curve join in without being named here: a public static Parse
        // taking a string and a format provider is enough.
        if (type.GetMethod("Parse", BindingFlags.Static | BindingFlags.Public, [typeof(string), typeof(IFormatProvider)]) is { } parse)
        {
            try
            {
                return parse.Invoke(null, [text, Invariant]);
            }
            catch (TargetInvocationException error)
            {
                // Reflection wraps whatever Parse threw, so the inner message is the one that
                // tells what was wrong with the text.
                throw new FormatException(error.InnerException!.Message, error);
            }
        }
        throw Expected($"a {type.Name}, which can't be written as text", text);
    }

    /// <summary>
    /// Answers by type alone, without any text. It repeats the cases of Parse, so a type added
    /// there has to be added here too.
    /// </summary>
    public static bool CanParse(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        return type == typeof(string) || type == typeof(object) || type.IsPrimitive || type.IsEnum || type == typeof(decimal)
            || type == typeof(Vector2) || type == typeof(Vector3) || type == typeof(Vector4) || type == typeof(Quaternion)
            || type.GetMethod("Parse", BindingFlags.Static | BindingFlags.Public, [typeof(string), typeof(IFormatProvider)]) is not null;
    }

    /// <summary>Numbers divided by blanks or commas; a single one serves for all.</summary>
    public static float[] Numbers(string text, int count)
    {
        // Empty entries are dropped, so "1, 2" gives two parts, not three.
        var parts = text.Split([' ', ',', '\t', '\n'], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[count];
        // With a count of 3, "0.5" gives 0.5 three times, while "1 2" and an empty text are
        // refused.
        if (parts.Length != count && parts.Length != 1)
            throw Expected($"{count} numbers", text);
        for (var i = 0; i < count; i++)
            if (!float.TryParse(parts[parts.Length == 1 ? 0 : i], NumberStyles.Float, Invariant, out numbers[i]))
                throw Expected($"{count} numbers", text);
        return numbers;
    }

    private static object ParseEnum(string text, Type type)
    {
        // Only flags may be joined: of other names the numbers would add up to a different value.
        var isJoined = type.IsDefined(typeof(FlagsAttribute));
        // For flags "A B" and "A|B" both become "A,B", the form that TryParse joins. For other
        // enumerations a comma is refused even where TryParse succeeds.
        if (Enum.TryParse(type, isJoined ? text.Trim().Replace(' ', ',').Replace('|', ',') : text, ignoreCase: true, out var value) && (isJoined || !text.Contains(',')))
            return value;
        // At most 40 names are listed, to keep the message readable for large enumerations.
        throw Expected($"one of {string.Join(", ", Enum.GetNames(type).Take(40))}", text);
    }

    /// <summary>For events that carry a boxed value.</summary>
    private static object Guess(string text) =>
        int.TryParse(text, NumberStyles.Integer, Invariant, out var whole) ? whole
        : float.TryParse(text, NumberStyles.Float, Invariant, out var number) ? number
        : bool.TryParse(text, out var flag) ? flag
        : text;

    private static string NameOf(Type primitive) =>
        primitive == typeof(char) ? "one character" : primitive == typeof(float) || primitive == typeof(double) || primitive == typeof(decimal) ? "a number such as 0.5" : "a whole number";

    private static FormatException Expected(string what, string text) => new($"expected {what}, found \"{text}\".");
}
