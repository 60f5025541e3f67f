namespace Sixfold.Online.Backend;

public sealed record FriendInfo(string PlayerId, string? DisplayName, string? AvatarUrl);
