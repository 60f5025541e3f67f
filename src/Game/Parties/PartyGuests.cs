namespace Sixfold.Game.Parties;

/// <summary>
/// Who may come into the party without being a friend of its owner. Every member's copy hears of the same people, as each of them may own
/// the party next.
/// </summary>
internal sealed class PartyGuests
{
    /// <summary>Called by the player at this client. They haven't answered.</summary>
    private readonly HashSet<string> called = [];

    /// <summary>Called or shown in by other members.</summary>
    private readonly HashSet<string> announced = [];

    /// <summary>Members whose line broke, or who left. Nobody has removed them.</summary>
    private readonly HashSet<string> lost = [];

    public bool IsAnyCalled => called.Count > 0;

    public void Call(string userId) => called.Add(userId);

    public void Announce(string userId) => announced.Add(userId);

    public void Lose(string userId) => lost.Add(userId);

    public bool IsCalled(string userId) => called.Contains(userId);

    public bool IsLost(string userId) => lost.Contains(userId);

    public bool MayCome(string userId) => called.Contains(userId) || announced.Contains(userId) || lost.Contains(userId);

    /// <summary>He doesn't come. False when the player hasn't called him.</summary>
    public bool Refuse(string userId)
    {
        announced.Remove(userId);
        return called.Remove(userId);
    }

    /// <summary>He is in the party, or was thrown out of it.</summary>
    public void Forget(string userId)
    {
        Refuse(userId);
        lost.Remove(userId);
    }
}
