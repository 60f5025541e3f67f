namespace Sixfold.Engine;

/// <summary>Walks about with all that hangs on it: colliders below are there for rays and triggers, not to stand in the way.</summary>
internal interface ICarrier
{
    SceneObject Owner { get; }

    bool Enabled { get; }
}
