namespace Sixfold.Online.Chat;

/// <summary>First byte of what a chat client sends. Numbers are part of the protocol; 0 is the link's own.</summary>
internal enum ChatRequest : byte
{
    /// <summary>
    /// The first message: status, friends and channels that this client holds. They replace whatever the server still has of this user.
    /// </summary>
    Begin = 1,
    Subscribe,
    Unsubscribe,
    Publish,
    SendPrivate,
    SetStatus,
    AddFriends,
    RemoveFriends,
}
