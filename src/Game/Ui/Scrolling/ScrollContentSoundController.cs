using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>
/// Keeps the places at which a scrolled list would tick. No list ticks yet.
/// Only for whoever builds on the game, which itself uses <c>ScrollPageController</c>.
/// </summary>
public sealed class ScrollContentSoundController : Component
{
    private IReadOnlyCollection<Transform> points = [];

    public void SetPointsTransforms(IReadOnlyCollection<Transform> transforms) => points = transforms;

    public override string ToString() => $"{base.ToString()}, {points.Count} points";
}
