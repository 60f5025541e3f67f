namespace Sixfold.Engine;

/// <summary>
/// For components that want to know who is inside a trigger. Both sides are told, each of the other: the objects of the
/// trigger and of the collider, and those of the body or character that carries it.
/// </summary>
public interface ITriggerListener
{
    void OnTriggerEnter(Collider other) { }

    /// <summary>Every fixed step but the first.</summary>
    void OnTriggerStay(Collider other) { }

    /// <summary>Also when the other side was switched off or destroyed inside.</summary>
    void OnTriggerLeave(Collider other) { }
}
