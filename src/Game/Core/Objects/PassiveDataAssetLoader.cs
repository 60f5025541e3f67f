using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Holds a place in scenes; does nothing. Only for whoever builds on the game.</summary>
public sealed class PassiveDataAssetLoader : Component;
