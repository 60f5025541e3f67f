using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Holds the one settings object of each kind for the whole run.</summary>
public sealed class SettingsContainer : Component
{
    public List<DataAsset> allSettings = [];

    public IReadOnlyList<ISettings> ActiveSettings { get; private set; } = [];

    public void FinalizeSettings() => ActiveSettings = [.. allSettings.OfType<ISettings>()];
}
