using Sixfold.Engine;

namespace Sixfold.Game.Tools;

/// <summary>Does nothing by itself: marks objects whose deactivation a developer wants to watch. Only for whoever builds on the game.</summary>
public sealed class OnDisableDebug : Component;
