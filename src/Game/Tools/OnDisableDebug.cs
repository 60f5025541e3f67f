using Sixfold.Engine;

namespace Sixfold.Game.Tools;

/// <summary>Does nothing by itself: marks objects whose deactivation a developer wants to watch.</summary>
public sealed class OnDisableDebug : Component;
