using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>A zombie map.</summary>
public sealed class GrindSettingsItem
{
    public SceneIds.ZombieGameLevels mapID;
    public int rankRequired;
    public string mapIconName = "";
    public GrindMapSettings? settings;

    public SceneIds.ZombieGameLevels MapID => mapID;

    public int RankRequired => rankRequired;

    public string MapIconName => mapIconName;

    public GrindMapSettings Settings => settings!;
}
