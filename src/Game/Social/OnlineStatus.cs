namespace Sixfold.Game.Social;

/// <summary>What friends see of each other. The numbers travel through the chat.</summary>
public static class OnlineStatus
{
    public const int Offline = 0;

    /// <summary>This game never sets it, but shows it of a friend whose program does.</summary>
    public const int Invisible = 1;

    public const int Online = 2;

    /// <inheritdoc cref="Invisible"/>
    public const int Away = 3;

    /// <inheritdoc cref="Invisible"/>
    public const int Busy = 4;

    public const int InParty = 5;
    public const int Playing = 6;
}
