using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Keeps data assets loaded with the scene that names them.</summary>
public sealed class PassiveDataAssetLoader : Component
{
    public DataAsset?[] assets = [];
}
