using System.Text.Json;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>Copies of the profile that lost against another and were kept, until the player has been told of them.</summary>
internal static class KeptCopies
{
    private const string Key = "profile news";

    public static List<KeptCopy> Untold
    {
        get
        {
            var text = Store.GetString(Key);
            try
            {
                return text.Length == 0 ? [] : JsonSerializer.Deserialize<List<KeptCopy>>(text) ?? [];
            }
            catch (JsonException error)
            {
                Log.Exception(error, "reading what the player has to know");
                return [];
            }
        }
    }

    private static Preferences Store => World.Current.Preferences;

    public static void Add(KeptCopy copy)
    {
        if (copy.Loss.IsNothing)
            return;
        Store.SetString(Key, JsonSerializer.Serialize(Untold.Where(kept => kept.File != copy.File).Append(copy)));
        Store.Save();
    }

    public static void MarkTold()
    {
        Store.Delete(Key);
        Store.Save();
    }
}
