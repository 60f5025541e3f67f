using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>The templates of the views that are always at hand.</summary>
public sealed class GameUIData : DataAsset
{
    private const string AssetPath = "Settings/DataSets/GameUIData";

    private static readonly PerWorld<float> progress = new();

    /// <summary>Darkens what lies behind a dialog.</summary>
    public SceneObject? shroudPrefab;

    /// <summary>Takes all input while the game is busy.</summary>
    public SceneObject? uiLockerPrefab;

    /// <summary>When a name comes twice, the later one holds.</summary>
    public List<ViewTemplate> views = [];

    /// <summary>0 to 1 while it preloads.</summary>
    public static float loadingProgress => progress.Value;

    public static GameUIData Instance => DataSet.Load<GameUIData>(AssetPath);

    public static IEnumerator PreloadInstance() => DataSet.Preload<GameUIData>(AssetPath, static value => progress.Value = value);
}
