using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Holds a place in scenes; does nothing.</summary>
public sealed class PassiveDataAssetLoader : Component;
