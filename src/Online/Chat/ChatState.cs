namespace Sixfold.Online.Chat;

public enum ChatState
{
    Uninitialized,
    Connecting,
    Connected,
    Disconnecting,
    Disconnected,
}
