using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>Something special about a weapon, as its skill icon tells it.</summary>
public sealed class ItemSkillSetting
{
    /// <summary>Locale id.</summary>
    public string name = "";

    public int id;

    /// <summary>Locale id.</summary>
    public string description = "";

    public Sprite? icon;

    /// <summary>Name of its icon's template; empty for the usual one.</summary>
    public string prefab = "";
}
