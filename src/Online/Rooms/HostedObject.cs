namespace Sixfold.Online.Rooms;

/// <summary>A living object of a room, kept for those who join later.</summary>
/// <param name="Owner">Null for an object of the room, which the present master controls.</param>
/// <param name="Template">What it is a copy of.</param>
/// <param name="Description">Template, place and data as its creator sent them.</param>
internal sealed record HostedObject(int ViewId, RoomMember? Owner, string Template, byte[] Description);
