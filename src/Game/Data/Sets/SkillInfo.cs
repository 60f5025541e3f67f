using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>What a skill icon tells.</summary>
public sealed class SkillInfo(string name, int id, string description, Sprite? icon, string prefab)
{
    public string name = name;
    public int id = id;
    public string description = description;
    public Sprite? icon = icon;

    /// <summary>Name of its icon's template; empty for the usual one.</summary>
    public string prefab = prefab;

    public SkillInfo(ItemSkillSetting setting)
        : this(setting.name, setting.id, setting.description, setting.icon, setting.prefab)
    {
    }
}
