using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// What the window's library doesn't tell about the system that the player uses. Each system has one class, where all calls into its own
/// libraries for that lie. Only the window's thread may ask, but for the console and <see cref="ReadLanguages"/>.
/// </summary>
public abstract class HostSystem
{
    /// <summary>The signs on the keys of a US keyboard that elsewhere have letters. Each is also the number of its <see cref="Key"/>.</summary>
    internal const string UnitedStatesLetters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ;',./";

    public static HostSystem Current { get; } =
        OperatingSystem.IsWindows() ? new WindowsSystem()
        : OperatingSystem.IsMacOS() ? new MacSystem()
        : new XSystem();

    internal virtual bool HasDisplay => true;

    /// <summary>No window has the keyboard, as where it goes to whatever is below the pointer.</summary>
    internal virtual bool IsKeyboardFree => false;

    /// <summary>How many keys are down on the keyboard itself, whoever was told. Where the system doesn't say, more than there are.</summary>
    internal virtual int KeysDown => int.MaxValue;

    /// <summary>Whether this one is among <see cref="KeysDown"/>. False as well for a key whose place nobody knows.</summary>
    internal virtual bool IsDown(Key key) => false;

    /// <summary>No program holds the pointer, though the window's library was told to.</summary>
    internal virtual bool IsPointerFree => false;

    /// <summary>The pointer stops at the window's edge, unless it was above the window when the program took it.</summary>
    internal virtual bool NeedsPointerAbove => false;

    /// <summary>A window that covers the screen lies below the system's bars, unless it is kept before all others.</summary>
    internal virtual bool HasBarsInFront => false;

    /// <summary>The languages that the player reads, the dearest first, such as "de", "pt-BR" or "es-419".</summary>
    public abstract IReadOnlyList<string> ReadLanguages();

    /// <summary>
    /// Asks whether somebody reads the console. If nobody does, messages show from now on what is written there, which then has to be meant
    /// for the player.
    /// </summary>
    public virtual bool ConnectConsole() => true;

    /// <summary>Called once, before anything else runs beside the program's first thread.</summary>
    public virtual void PrepareSound()
    {
    }

    /// <summary>Chooses whether sound waits 30 milliseconds on its way to the loudspeakers or the usual 70, for devices that start from now on.</summary>
    /// <returns>False where nobody can choose, or the player did himself.</returns>
    internal virtual bool SetSoundDelay(bool isShort) => false;

    /// <summary>Called before a window opens.</summary>
    internal virtual void PrepareWindow()
    {
    }

    /// <summary>Takes the system's bars off the screen while this program is used, or gives them back.</summary>
    internal virtual void HideBars(bool areHidden)
    {
    }

    /// <summary>
    /// Keeps the system from asking whether it is to help with the keyboard, as it does for whoever presses the key to run again and again, or gives
    /// the player's own choice back.
    /// </summary>
    internal virtual void HideKeyHelp(bool isHidden)
    {
    }

    /// <summary>Where the window's library gets on badly with input methods, puts what one leaves of the keys in the place of what the window tells.</summary>
    /// <param name="into">What the window tells.</param>
    /// <param name="isWriting">A field takes the keys. Those that play go through no input method.</param>
    internal virtual void ReadWriting(InputSnapshot into, bool isWriting)
    {
    }

    /// <summary>Ends a letter that an input method is still composing, before the caret or the keys go elsewhere.</summary>
    internal virtual string TakeComposed() => "";

    /// <summary>
    /// Marks the mouse buttons that went down since the last time, wherever the pointer was. The window only tells how buttons stand at the
    /// end of a frame, so that on a slow machine a short click would never have happened.
    /// </summary>
    internal abstract void ReadClicks(Span<bool> pressed);

    /// <summary>
    /// How far the wheel was turned since the last time. The window only tells the last notch of a frame, though a fast hand turns several.
    /// </summary>
    /// <param name="last">What the window tells. Where it is 0, the wheel was turned elsewhere.</param>
    internal abstract Vector2 ReadWheel(Vector2 last);

    /// <summary>
    /// Writes what the player's keyboard prints on the keys of <see cref="UnitedStatesLetters"/>: the places W, A, S and D read Z, Q, S and D on a
    /// French one. A US keyboard's sign where the system doesn't tell, and everywhere on keyboards of other scripts, which have both.
    /// </summary>
    internal void ReadLetters(Span<char> letters)
    {
        letters.Clear();
        FindLetters(letters);
        // The library's own search makes garbage until it has been asked often.
        var isLatin = false;
        foreach (var letter in letters)
            isLatin |= char.IsAsciiLetterUpper(letter);
        for (var i = 0; i < letters.Length; i++)
            if (!isLatin || letters[i] == '\0')
                letters[i] = UnitedStatesLetters[i];
    }

    /// <summary>Writes those that it finds by <see cref="Take"/>.</summary>
    private protected abstract void FindLetters(Span<char> letters);

    /// <summary>All notches that the system has seen, where they go farther in the way of the last one.</summary>
    private protected static Vector2 Farther(Vector2 last, Vector2 all)
    {
        return new Vector2(Of(last.X, all.X), Of(last.Y, all.Y));

        static float Of(float last, float all) => all * MathF.Sign(last) > MathF.Abs(last) ? all : last;
    }

    private protected static void Take(char printed, ref char letter)
    {
        if (printed is > ' ' and < '\u0100')
            letter = char.ToUpperInvariant(printed);
    }
}
