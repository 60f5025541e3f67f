namespace Sixfold.Game.Data;

/// <summary>One of the player's options that is a number on a slider. <see cref="GameSettings.Options"/> declares them all.</summary>
/// <param name="key">In the preferences.</param>
/// <param name="initial">What holds before the player chose.</param>
public sealed class NumberOption(string key, Func<GameSettings, float> initial)
{
    public string Key => key;

    internal float Read(GameSettings.PlayerPrefsDataCache chosen, GameSettings settings) => chosen.GetFloat(key, initial(settings));
}
