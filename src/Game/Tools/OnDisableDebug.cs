using Sixfold.Engine;

namespace Sixfold.Game.Tools;

/// <summary>Does nothing by itself: a mark on objects whose switching off somebody looks into.</summary>
public sealed class OnDisableDebug : Component;
