using Sixfold.Engine;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>
/// What a player learns from matches in which nobody gave him a place, though he was told that he had one. For a while he enters no rooms of strangers:
/// he opens his own, where they find him, and first looks for those who were left with him.
/// </summary>
internal sealed class Caution
{
    /// <summary>Seconds. Once may be bad luck.</summary>
    private const double Once = 120;

    /// <inheritdoc cref="Once"/>
    private const double Longer = 1800;

    private int times;
    private double last = double.NegativeInfinity;

    public bool IsNeeded => Time.RealNow - last < (times > 1 ? Longer : Once);

    /// <summary>User ids, the player's own among them: then his search also describes the room that he opens, and the second of two who open one joins the first.</summary>
    public IReadOnlyList<string> Companions { get; private set; } = [];

    public void Learn(Room room)
    {
        times = Time.RealNow - last < Longer ? times + 1 : 1;
        last = Time.RealNow;
        Companions = [.. room.Players.Where(static player => !player.IsMaster).Select(static player => player.UserId)];
    }
}
