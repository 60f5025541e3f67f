using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

public sealed class PlayerProfileStartOpenCloseParams : NotificationParams
{
    /// <summary>The panel that starts to move.</summary>
    public PlayerProfile? PlayerProfile;

    public static PlayerProfileStartOpenCloseParams Get(PlayerProfile playerProfile) => new() { PlayerProfile = playerProfile };
}
