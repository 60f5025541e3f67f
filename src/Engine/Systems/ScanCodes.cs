namespace Sixfold.Engine;

/// <summary>The numbers that the hardware gives to the places of the keys A to Z.</summary>
internal static class ScanCodes
{
    private const string Places = "QWERTYUIOP    ASDFGHJKL     ZXCVBNM";

    /// <summary>The code of the first of these places.</summary>
    private const int First = 16;

    /// <param name="letter">0 for A.</param>
    public static int Of(int letter) => Places.IndexOf((char)('A' + letter)) + First;
}
