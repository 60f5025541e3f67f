namespace Sixfold.Engine;

/// <summary>
/// Decides how long sound waits on its way to the loudspeakers. Shots are heard sooner when that is short, but a machine that now and then
/// mixes late would leave holes. So it is short only where that didn't happen for long, in any match and at any loading.
/// </summary>
/// <param name="preferences">Keep for how many minutes the machine was punctual.</param>
/// <param name="choose">Makes the way short or not, for devices that start from now on; false where nobody can choose.</param>
public sealed class SoundDelay(Preferences preferences, Func<bool, bool> choose)
{
    private const string Key = "SoundPunctualMinutes";
    private const int EnoughMinutes = 20;

    /// <summary>Milliseconds by which a punctual machine mixes late at most, and after which nothing is left on the short way.</summary>
    private const float Punctual = 10, Empty = 20;

    private readonly bool canChoose = choose(preferences.GetInt(Key) >= EnoughMinutes);
    private bool isShort = preferences.GetInt(Key) >= EnoughMinutes;
    private double? minuteEnd;

    /// <param name="lateness">Milliseconds by which the mixing was late since the last call.</param>
    /// <param name="now">Seconds.</param>
    /// <returns>Whether the device has to start anew, to get more time.</returns>
    public bool Update(float lateness, double now)
    {
        if (!canChoose)
            return false;
        minuteEnd ??= now + 60;
        if (lateness > Punctual)
        {
            preferences.SetInt(Key, 0);
            minuteEnd = now + 60;
        }
        else if (now >= minuteEnd)
        {
            preferences.SetInt(Key, Math.Min(preferences.GetInt(Key) + 1, EnoughMinutes));
            minuteEnd = now + 60;
        }
        if (!isShort || lateness <= Empty)
            return false;

        isShort = false;
        return choose(false);
    }
}
