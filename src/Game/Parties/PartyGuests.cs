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

    public bool IsAnyInvited => invited.Count > 0;

    public void Invite(string userId) => invited.Add(userId);

    public void Announce(string userId) => announced.Add(userId);

    public bool IsInvited(string userId) => invited.Contains(userId);

    public bool MayCome(string userId) => invited.Contains(userId) || announced.Contains(userId);

    /// <summary>The guest has declined, has become a member, or was removed. False when it wasn't this player who had invited him.</summary>
    public bool Forget(string userId)
    {
        announced.Remove(userId);
        return invited.Remove(userId);
    }
}
