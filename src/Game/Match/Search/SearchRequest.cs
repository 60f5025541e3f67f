using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>What the search dialog is asked for, read from the array that opens it.</summary>
internal readonly struct SearchRequest
{
    private const int WithLevelToLoad = 5;

    private readonly object?[] data;

    /// <summary>Where the level stands; what follows it belongs to a room that is joined by name.</summary>
    private readonly int levelPlace;

    public SearchRequest(object?[] data)
    {
        this.data = data;
        Mode = (GameModes)(Read<int?>(2) ?? 0);
        LoadsAtOnce = data.Length == WithLevelToLoad && Read<bool?>(3) == true;
        levelPlace = data.Length == WithLevelToLoad ? 4 : 3;
    }

    public bool IsParty => Read<bool?>(0) == true;

    public bool IsPrivate => Read<bool?>(1) == true;

    public GameModes Mode { get; }

    /// <summary>The match is found already.</summary>
    public bool LoadsAtOnce { get; }

    public int Level => Read<int?>(levelPlace) ?? 0;

    public SceneIds.BlueprintDeathmatchLevels[] Blueprints => Read<SceneIds.BlueprintDeathmatchLevels[]>(levelPlace) ?? [];

    /// <summary>Blank for any room.</summary>
    public string RoomName => Read<string>(levelPlace + 1) ?? "";

    public string Region => Read<string>(levelPlace + 2) ?? "";

    public bool OpensRoom => Read<bool?>(levelPlace + 3) == true;

    private T? Read<T>(int place) => place < data.Length && data[place] is T value ? value : default;
}
