using Sixfold.Engine;

namespace Sixfold.Game.Tools;

/// <summary>Does nothing by itself: a mark on objects whose pictures are compared. Only for whoever builds on the game.</summary>
public sealed class TestCompression : Component;
