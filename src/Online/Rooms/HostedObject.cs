namespace Sixfold.Online.Rooms;

/// <summary>A living object of a room, kept for those who join later.</summary>
/// <param name="Owner">Null: the room's, controlled by whoever is master.</param>
/// <param name="Description">Template, place and data as its creator sent them.</param>
internal sealed record HostedObject(int ViewId, RoomMember? Owner, byte[] Description);
