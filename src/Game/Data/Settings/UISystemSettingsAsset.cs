using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>Carries the view settings into the settings container.</summary>
public sealed class UISystemSettingsAsset : DataAsset
{
    public UiSystemSettings Data = new();
}
