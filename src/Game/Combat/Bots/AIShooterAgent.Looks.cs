using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>A bot's clothes.</summary>
public sealed partial class AIShooterAgent
{
    private void ShowLooks(PlayerGameInfo record) { }
}
