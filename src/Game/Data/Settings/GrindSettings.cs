using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>The zombie maps and the player's progress on them.</summary>
public sealed class GrindSettings : DataAsset, ISettings
{
    private static readonly ProfileList<PlayedMapsDBList> playedMapsList = new(user => user.mapsPlayed);

    [Authored] private GrindSettingsItem[] maps = [];

    public PlayedMapsDBList PlayedMapsList => playedMapsList.Value;

    /// <summary>What the player's record keeps; the caller stores it there after <see cref="AddPlayedCount"/>.</summary>
    public string PlayedMapsJson => playedMapsList.ToJson();

    /// <summary>Null for a map that isn't there.</summary>
    public GrindSettingsItem? GetMapSettingsInfo(int mapId) => Array.Find(maps, map => (int)map.mapID == mapId);

    /// <summary>Levels completed on a map.</summary>
    public int GetPlayedMapCount(int mapId) => PlayedMapsList.maps.Find(map => map.mapID == mapId)?.playCount ?? 0;

    public void GetAllPlayedMapCount(out int playedCount, out int maxCount)
    {
        playedCount = PlayedMapsList.maps.Sum(map => map.playCount);
        maxCount = maps.Sum(map => map.Settings.MapLevelsCount);
    }

    /// <summary>Moves the player on by so many levels, at most to the map's last.</summary>
    public void AddPlayedCount(int mapId, int count)
    {
        var map = GetMapSettingsInfo(mapId) ?? throw new ArgumentException($"There is no zombie map {mapId}.");
        var played = PlayedMapsList.maps.Find(known => known.mapID == mapId);
        if (played == null)
            PlayedMapsList.maps.Add(played = new PlayedMapDBItem { mapID = mapId });
        played.playCount = Math.Min(played.playCount + count, map.Settings.MapLevelsCount);
    }

    /// <summary>Notes in the player's record that the map's next level is won.</summary>
    public void BookLevel(int mapId)
    {
        AddPlayedCount(mapId, 1);
        var user = UserDBManager.user.Current;
        user.mapsPlayed = PlayedMapsJson;
        user.NoteMatch();
        user.Save();
    }
}
