using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>
/// The best quality that a graphics card draws in time. It begins with the highest and only sinks, so nothing swings. After an hour of play it stands:
/// whatever else the machine has to do one day lowers nothing then, only a larger picture than any before. Each card has its own.
/// </summary>
internal sealed class CardQuality(Preferences store, string card)
{
    private const int MinutesOfDoubt = 60;

    /// <summary>Seconds by which frames have to be late together.</summary>
    private const float MostLag = 2;

    /// <summary>A frame that lasts so much longer than wanted is still in time.</summary>
    private const float Patience = 1.2f;

    /// <summary>None counts for more: the first ones of a scene also bring its textures to the card.</summary>
    private const float LongestFrame = 0.1f;

    private readonly string qualityKey = "Quality of " + Name(card), minutesKey = "Minutes with " + Name(card), pixelsKey = "Pixels with " + Name(card);
    private float lag, seconds;

    public QualityType Best => (QualityType)store.GetInt(qualityKey, (int)QualityType.High);

    /// <summary>Takes in a frame. True when the quality sinks by it.</summary>
    /// <param name="frame">Seconds that it lasted.</param>
    /// <param name="drawing">Those of them that the card was at work: a slow processor, or a file that is read, is no fault of the card.</param>
    /// <param name="wanted">Seconds between two frames at the player's frame rate.</param>
    /// <param name="pixels">The window's.</param>
    public bool Sinks(float frame, float drawing, float wanted, int pixels)
    {
        if (pixels > store.GetInt(pixelsKey))
        {
            store.SetInt(pixelsKey, pixels);
            store.SetInt(minutesKey, 0);
        }
        var minutes = store.GetInt(minutesKey);
        if (Best == QualityType.VeryLow || minutes >= MinutesOfDoubt)
            return false;
        seconds += frame;
        if (seconds >= 60)
        {
            seconds = 0;
            store.SetInt(minutesKey, minutes + 1);
        }
        frame = Math.Min(frame, LongestFrame);
        drawing = Math.Min(frame, drawing);
        // Frames in time make up for late ones.
        var late = drawing - wanted * Patience;
        // A card that waits for the processor counts the pauses as work, and slows down to save power. One that is too slow itself hardly rests.
        if (late > 0)
            late -= frame - drawing;
        lag = Math.Max(0, lag + late);
        if (lag < MostLag)
            return false;
        lag = 0;
        store.SetInt(qualityKey, (int)Best - 1);
        Log.Info($"Drawing takes {card} too long: display options that the player hasn't chosen sink to {Best}.");
        return true;
    }

    /// <summary>
    /// Without what some drivers add in brackets at its end, as their own version and the system's: it changes with updates, and the card is the same.
    /// </summary>
    private static string Name(string card) =>
        card.EndsWith(')') && card.LastIndexOf(" (", StringComparison.Ordinal) is > 0 and var end ? card[..end] : card;
}
