namespace Sixfold.Game.Data;

/// <summary>The player's level of a thing that is bought level by level.</summary>
internal static class UpgradeLevels
{
    /// <summary>The last level before the first one that the player doesn't own, or the first level when the player owns none.</summary>
    /// <param name="levels">By ascending level.</param>
    public static T? Current<T>(T[] levels, Func<T, int> itemOf) where T : class
    {
        var missing = Array.FindIndex(levels, level => !UserDBManager.userInventory.HasItem(itemOf(level)));
        return missing < 0 ? levels.LastOrDefault() : levels[Math.Max(0, missing - 1)];
    }
}
