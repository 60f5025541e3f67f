using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>What <see cref="SearchMatchDialog"/> is opened with.</summary>
public sealed record SearchMatchData(GameModes Mode, int Level = 0)
{
    private const int WithLevelToLoad = 5;

    /// <summary>Opens the room of the player's party.</summary>
    public bool IsParty { get; init; }

    public bool IsPrivate { get; init; }

    /// <summary>The match is found already, so its level loads at once.</summary>
    public bool LoadsAtOnce { get; init; }

    /// <summary>In place of a single level.</summary>
    public SceneIds.BlueprintDeathmatchLevels[] Blueprints { get; init; } = [];

    /// <summary>Blank for any room.</summary>
    public string RoomName { get; init; } = "";

    public string Region { get; init; } = "";

    /// <summary>Backend id of the friend whom the player follows into the room; blank for nobody.</summary>
    public string Friend { get; init; } = "";

    /// <summary>Doesn't look for a room before it opens one.</summary>
    public bool OpensRoom { get; init; }

    /// <returns>Null for any match.</returns>
    public static SearchMatchData? Read(object? data)
    {
        if (data is not object?[] values)
            return null;
        // What follows the level belongs to a room that is joined by name.
        var at = values.Length == WithLevelToLoad ? 4 : 3;
        return new SearchMatchData((GameModes)(Value<int?>(2) ?? 0), Value<int?>(at) ?? 0)
        {
            IsParty = Value<bool?>(0) == true,
            IsPrivate = Value<bool?>(1) == true,
            LoadsAtOnce = values.Length == WithLevelToLoad && Value<bool?>(3) == true,
            Blueprints = Value<SceneIds.BlueprintDeathmatchLevels[]>(at) ?? [],
            RoomName = Value<string>(at + 1) ?? "",
            Region = Value<string>(at + 2) ?? "",
            OpensRoom = Value<bool?>(at + 3) == true,
            Friend = Value<string>(at + 4) ?? "",
        };

        T? Value<T>(int place) => place < values.Length && values[place] is T value ? value : default;
    }

    public object[] Write()
    {
        if (LoadsAtOnce)
            return [IsParty, IsPrivate, (int)Mode, true, Level];
        object level = Blueprints.Length > 0 ? Blueprints : Level;
        return RoomName.Length > 0 || OpensRoom
            ? [IsParty, IsPrivate, (int)Mode, level, RoomName, Region, OpensRoom, Friend]
            : [IsParty, IsPrivate, (int)Mode, level];
    }

    public void Show() => App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SearchMatchDialog, data: Write()));
}
