using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>Finds the template of a view.</summary>
public sealed class UiSystemSettings : ISettings
{
    private Dictionary<ViewName, SceneObject?>? _prefabByName;

    public SceneObject? ShroudPrefab => GameUIData.Instance.shroudPrefab;

    public SceneObject? UILockerPrefab => GameUIData.Instance.uiLockerPrefab;

    /// <summary>Null for a view without a template.</summary>
    public SceneObject? GetDialogPrefabForName(ViewName name)
    {
        // These are large and belong to the match: loaded when they are first shown.
        if (name is ViewName.RewardScreen or ViewName.GameInfoScreen or ViewName.GameScreen
            or ViewName.ZombieGameScreen or ViewName.ZombieRewardScreen or ViewName.ZombieGameInfoScreen)
            return World.Current.Content.Load<SceneObject>($"Screens/{name}");

        return (_prefabByName ??= ReadTemplates()).GetValueOrDefault(name);
    }

    private static Dictionary<ViewName, SceneObject?> ReadTemplates()
    {
        var templates = new Dictionary<ViewName, SceneObject?>();
        foreach (var view in GameUIData.Instance.views)
            templates[view.name] = view.prefab;
        return templates;
    }
}
