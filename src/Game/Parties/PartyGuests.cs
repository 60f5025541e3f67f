namespace Sixfold.Game.Parties;

/// <summary>
/// Who may join the party without being a friend of its owner. Every member keeps this list, because any of them may become the owner.
/// </summary>
internal sealed class PartyGuests
{
    /// <summary>Invited by the player at this client, and still without an answer.</summary>
    private readonly HashSet<string> invited = [];

    /// <summary>Invited by other members, or sent to the owner by them.</summary>
    private readonly HashSet<string> announced = [];

    /// <summary>Former members who lost the connection or left. Whoever the owner has removed isn't among them.</summary>
    private readonly HashSet<string> lost = [];

    public bool IsAnyInvited => invited.Count > 0;

    public void Invite(string userId) => invited.Add(userId);

    public void Announce(string userId) => announced.Add(userId);

    public void Lose(string userId) => lost.Add(userId);

    public bool IsInvited(string userId) => invited.Contains(userId);

    public bool IsLost(string userId) => lost.Contains(userId);

    public bool MayCome(string userId) => invited.Contains(userId) || announced.Contains(userId) || lost.Contains(userId);

    /// <summary>The guest has declined. False when it wasn't this player who had invited him.</summary>
    public bool Refuse(string userId)
    {
        announced.Remove(userId);
        return invited.Remove(userId);
    }

    /// <summary>The guest has become a member, or was removed.</summary>
    public void Forget(string userId)
    {
        Refuse(userId);
        lost.Remove(userId);
    }
}
