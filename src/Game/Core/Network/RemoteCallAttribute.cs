namespace Sixfold.Game.Core;

/// <summary>
/// Lets other clients of the room call this method by its name through the <see cref="PhotonView"/> on the same object.
/// Several may share a name when their parameters differ. A last parameter of type <see cref="Online.Rooms.Player"/>
/// receives the sender. An array of objects that is sent alone counts as the list of arguments; a method that takes nothing but
/// such an array receives it whole. What it needn't ask: whether the sender may call it, and how often.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteCallAttribute : Attribute
{
    /// <summary>
    /// For questions, and for what every player tells of his own deeds: then the method itself asks whether that may be so. It has to take the
    /// sender as its last argument, unless it <see cref="IsUrgent"/> and so changes nothing. Otherwise only the client that controls the object is
    /// heard, which for objects of a scene and for bots is the master's.
    /// </summary>
    public bool FromAnyone { get; init; }

    /// <summary>
    /// How many calls of one player for one object are heard in a second, be they spread or all at once; the rest falls away. The usual
    /// bound is far more than any of our programs sends. 0 for calls that come in any number and must not get lost: they have to be cheap.
    /// </summary>
    public int MostASecond { get; init; } = 20;

    /// <summary>
    /// For what can't wait and means the same whatever comes first, such as a shot that others see: on a bad line it overtakes everything
    /// but other urgent calls.
    /// </summary>
    public bool IsUrgent { get; init; }
}
