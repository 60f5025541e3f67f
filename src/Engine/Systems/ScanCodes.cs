namespace Sixfold.Engine;

/// <summary>The numbers that the hardware gives to the places of keys.</summary>
internal static class ScanCodes
{
    /// <summary>By their numbers, up to the space bar.</summary>
    private static readonly Key[] Places =
    [
        Key.None, Key.Escape, Key.D1, Key.D2, Key.D3, Key.D4, Key.D5, Key.D6, Key.D7, Key.D8, Key.D9, Key.D0, Key.Minus, Key.Equal, Key.Backspace,
        Key.Tab, Key.Q, Key.W, Key.E, Key.R, Key.T, Key.Y, Key.U, Key.I, Key.O, Key.P, Key.LeftBracket, Key.RightBracket, Key.Enter,
        Key.LeftControl, Key.A, Key.S, Key.D, Key.F, Key.G, Key.H, Key.J, Key.K, Key.L, Key.Semicolon, Key.Apostrophe, Key.Backquote,
        Key.LeftShift, Key.Backslash, Key.Z, Key.X, Key.C, Key.V, Key.B, Key.N, Key.M, Key.Comma, Key.Period, Key.Slash, Key.RightShift,
        Key.None, Key.LeftAlt, Key.Space,
    ];

    /// <summary>Of those beside the letters, as Linux numbers them from <see cref="Beside"/> on.</summary>
    private static readonly Key[] PlacesBeside =
    [
        Key.KeypadEnter, Key.RightControl, Key.None, Key.None, Key.RightAlt, Key.None, Key.Home, Key.Up, Key.PageUp, Key.Left, Key.Right, Key.End,
        Key.Down, Key.PageDown, Key.Insert, Key.Delete,
    ];

    private const int Beside = 96;

    /// <summary>The key at a place, as Linux numbers them. None for those that the game doesn't know.</summary>
    public static Key At(int code) => code switch
    {
        >= 0 when code < Places.Length => Places[code],
        >= 59 and <= 68 => Key.F1 + (code - 59),
        87 or 88 => Key.F11 + (code - 87),
        >= Beside when code - Beside < PlacesBeside.Length => PlacesBeside[code - Beside],
        _ => Key.None,
    };

    /// <summary>-1 for the keys beside and above these.</summary>
    public static int Of(Key key) => Array.IndexOf(Places, key);
}
