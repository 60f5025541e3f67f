using Sixfold.Engine;

namespace Sixfold.Game.Lobby;

/// <summary>Money that flies into the currency bar.</summary>
/// <param name="StartPosition">Where it was earned; null for the bar's own start.</param>
/// <param name="Count">The amount.</param>
public sealed record FlyResourcesVO(Transform? StartPosition, int Count);
