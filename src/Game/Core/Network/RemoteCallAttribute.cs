namespace Sixfold.Game.Core;

/// <summary>
/// Lets other clients of the room call this method by its name through the <see cref="PhotonView"/> on the same object.
/// Several may share a name when their parameters differ. A last parameter of type <see cref="Online.Rooms.Player"/>
/// receives the sender. An array of objects that is sent alone counts as the list of arguments; a method that takes nothing but
/// such an array receives it whole.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteCallAttribute : Attribute
{
    /// <summary>
    /// For what can't wait and means the same whatever comes first, such as a shot that others see: on a bad line it overtakes everything
    /// but other urgent calls.
    /// </summary>
    public bool IsUrgent { get; init; }
}
