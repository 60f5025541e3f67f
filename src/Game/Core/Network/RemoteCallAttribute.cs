namespace Sixfold.Game.Core;

/// <summary>
/// Lets other clients of the room call this method by its name through the <see cref="PhotonView"/> on the same object.
/// Several may share a name when their parameters differ. A last parameter of type <see cref="Online.Rooms.Player"/>
/// receives the sender.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class RemoteCallAttribute : Attribute;
