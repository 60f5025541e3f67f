using Sixfold.Game.Match;
using Sixfold.Online.Rooms;

namespace Sixfold.Rehearsal;

/// <summary>A match that leaves it to the rehearsal who plays.</summary>
internal sealed class DuelMode : BaseGameMode
{
    protected override void OnPlayerReady(Player player) { }

    protected override void OnGameEnd() { }
}
