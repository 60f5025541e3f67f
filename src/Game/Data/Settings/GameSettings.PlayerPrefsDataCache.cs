using Sixfold.Engine;

namespace Sixfold.Game.Data;

public sealed partial class GameSettings
{
    /// <summary>
    /// The player's options as the running game knows them: what the preferences held at the start, and what the player has chosen since.
    /// Each choice is also written to the preferences. If those get lost, the running game keeps its options.
    /// </summary>
    public sealed class PlayerPrefsDataCache(Preferences store)
    {
        private readonly Preferences running = store.Copy();

        // Only 1 is on, whatever else was stored.
        public bool GetFlag(string key, bool fallback) => GetInt(key, fallback ? 1 : 0) == 1;

        public int GetInt(string key, int fallback) => running.GetInt(key, fallback);

        public float GetFloat(string key, float fallback) => running.GetFloat(key, fallback);

        public string GetString(string key, string fallback) => running.GetString(key, fallback);

        public void Set(string key, bool value) => Set(key, value ? 1 : 0);

        public void Set(string key, int value)
        {
            running.SetInt(key, value);
            store.SetInt(key, value);
        }

        public void Set(string key, float value)
        {
            running.SetFloat(key, value);
            store.SetFloat(key, value);
        }

        public void Set(string key, string value)
        {
            running.SetString(key, value);
            store.SetString(key, value);
        }
    }
}
