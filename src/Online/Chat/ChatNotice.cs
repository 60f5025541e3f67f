namespace Sixfold.Online.Chat;

/// <summary>First byte of what the chat server sends. Numbers are part of the protocol.</summary>
internal enum ChatNotice : byte
{
    Subscribed = 1,
    Message,
    PrivateMessage,
    Status,
    UserSubscribed,
    UserUnsubscribed,
}
