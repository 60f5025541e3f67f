namespace Sixfold.Game.Parties;

/// <summary>
/// The player's way back into the party after a break of his connection, in which the others may have gone on without him or chosen another
/// owner. So he asks the members who were in the party's channel before he came back ("elders") for their copy, until the owner answers or
/// none of them is left.
/// </summary>
/// <param name="elders">In the order in which they entered the channel.</param>
/// <param name="wasOwner">The player owned the party before the break.</param>
internal sealed class PartyReturn(IEnumerable<string> elders, bool wasOwner)
{
    private const double SecondsBetweenRequests = 2;

    private readonly List<string> elders = [.. elders];
    private double nextRequest;

    /// <summary>Whom an elder has named as the party's owner; null before that.</summary>
    private string? owner;

    /// <summary>Whom the player has asked last. Only this member's answer counts.</summary>
    public string Asked { get; private set; } = "";

    public bool WasOwner => wasOwner;

    /// <summary>Nobody was there before the player, so he knows as well as anybody who the owner is.</summary>
    public bool IsSure { get; init; }

    /// <summary>All elders are gone, so the player's own copy is the best one left.</summary>
    public bool IsAlone => elders.Count == 0;

    /// <summary>An elder has named this member as the party's owner.</summary>
    public bool IsOwner(string userId) => userId == owner;

    /// <summary>An elder has named the party's owner, who is asked next.</summary>
    public void Follow(string owner)
    {
        this.owner = owner;
        if (owner != Asked)
            nextRequest = 0;
    }

    /// <summary>This member is gone too, or says that he isn't in the party any more.</summary>
    public void Miss(string userId)
    {
        elders.Remove(userId);
        if (owner == userId)
            owner = null;
        nextRequest = 0;
    }

    /// <summary>True when it is time to ask <see cref="Asked"/> for the party.</summary>
    /// <remarks>The owner may be without a connection too and not hear it, so the requests go to him and to the first elder by turns.</remarks>
    public bool TryAsk(double now)
    {
        if (now < nextRequest || IsAlone)
            return false;
        nextRequest = now + SecondsBetweenRequests;
        Asked = owner is not null && Asked != owner ? owner : elders[0];
        return true;
    }
}
