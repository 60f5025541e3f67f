using Sixfold.Game.Social;

namespace Sixfold.Game.Core;

public sealed class PlayerProfileStartOpenCloseParams : NotificationParams
{
    /// <summary>The panel that starts to move.</summary>
    public PlayerProfile? PlayerProfile;

    public static PlayerProfileStartOpenCloseParams Get(PlayerProfile playerProfile) => new() { PlayerProfile = playerProfile };
}
