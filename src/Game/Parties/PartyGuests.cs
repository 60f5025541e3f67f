using Sixfold.Engine;

namespace Sixfold.Game.Parties;

/// <summary>
/// Who may join the party without being a friend of its owner. Every member keeps this list, because any of them may become the owner.
/// </summary>
internal sealed class PartyGuests
{
    /// <summary>Longer than the server takes to notice that somebody is gone.</summary>
    private const double SecondsToArrive = 30;

    /// <summary>Invited by the player at this client, with the time, and still without an answer.</summary>
    private readonly Dictionary<string, double> invited = [];

    /// <summary>Invited by other members, or sent to the owner by them.</summary>
    private readonly HashSet<string> announced = [];

    public bool IsAnyInvited => invited.Count > 0;

    public void Invite(string userId) => invited[userId] = Time.PatientNow;

    public void Announce(string userId) => announced.Add(userId);

    public bool IsInvited(string userId) => invited.ContainsKey(userId);

    /// <summary>If he is gone now, he may never have read it.</summary>
    public bool WasJustInvited(string userId) => invited.TryGetValue(userId, out var time) && Time.PatientNow - time < SecondsToArrive;

    public bool MayCome(string userId) => invited.ContainsKey(userId) || announced.Contains(userId);

    /// <summary>The guest has declined, has become a member, or was removed. False when it wasn't this player who had invited him.</summary>
    public bool Forget(string userId)
    {
        announced.Remove(userId);
        return invited.Remove(userId);
    }
}
