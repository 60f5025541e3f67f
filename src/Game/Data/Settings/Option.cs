using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>
/// One of the player's options that is off or on, or one of a few numbered choices. <see cref="GameSettings.Options"/> declares them all.
/// </summary>
public sealed class Option
{
    private readonly Func<GameSettings, int> initial;
    private readonly bool isFlag;

    /// <param name="key">In the preferences, and in the row that shows it.</param>
    /// <param name="initial">What holds before the player chose.</param>
    public Option(string key, Func<GameSettings, bool> initial)
    {
        Key = key;
        isFlag = true;
        this.initial = settings => initial(settings) ? 1 : 0;
    }

    /// <inheritdoc cref="Option(string, Func{GameSettings, bool})"/>
    public Option(string key, Func<GameSettings, int> initial)
    {
        Key = key;
        this.initial = initial;
    }

    public static IEnumerable<Option> All => GameSettings.Options.OfKind<Option>();

    public string Key { get; }

    /// <summary>It stays when the player deletes the profile.</summary>
    public bool OutlivesProfile { get; init; }

    /// <summary>Tells the running game of another choice: a bool for what is off or on, else the number.</summary>
    public NotificationType? Notification { get; init; }

    /// <summary>What else another choice does at once.</summary>
    public Action<int>? Change { get; init; }

    /// <summary>Reads the present value where not only the player changes it.</summary>
    public Func<int>? Now { get; init; }

    /// <summary>Content names an option by its key.</summary>
    public static Option Parse(string key, IFormatProvider? provider) =>
        All.FirstOrDefault(option => option.Key == key) ?? throw new FormatException($"expected an option of {nameof(GameSettings)}, found \"{key}\".");

    internal int Read(GameSettings.PlayerPrefsDataCache chosen, GameSettings settings)
    {
        var value = chosen.GetInt(Key, initial(settings));
        // Only 1 is on, whatever else was stored.
        return isFlag && value != 1 ? 0 : value;
    }

    internal void Apply(int value)
    {
        Change?.Invoke(value);
        Tell(value);
    }

    /// <summary>Tells the running game what holds, if it wants to know.</summary>
    public void Tell(int value)
    {
        if (Notification is { } type)
            App.Instance.Dispatch(type, new NotificationParams(isFlag ? value == 1 : value));
    }
}
