using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>The themes of the menu's background.</summary>
public sealed class GameQualityData : DataAsset
{
    private const string AssetPath = "Settings/DataSets/GameQualityData";

    private static readonly PerWorld<float> progress = new();

    /// <summary>One per <see cref="BackgroundDesign"/>.</summary>
    public List<BackgroundImage> backgroundImages = [];

    /// <summary>0 to 1 while it preloads.</summary>
    public static float loadingProgress => progress.Value;

    public static GameQualityData Instance => DataSet.Load<GameQualityData>(AssetPath);

    public static IEnumerator PreloadInstance() => DataSet.Preload<GameQualityData>(AssetPath, static value => progress.Value = value);
}
