namespace Sixfold.Game.Parties;

/// <summary>
/// A member's way back into his party after a break in which the others may have gone on without him. Their copy holds, as they were in
/// the party's channel before him.
/// </summary>
/// <param name="elders">Members who were there before him, the first one first.</param>
/// <param name="end">When he gives up.</param>
/// <param name="wasOwner">By his own copy the party is his.</param>
internal sealed class PartyReturn(IEnumerable<string> elders, double end, bool wasOwner)
{
    private const double SecondsBetweenRequests = 2;

    private readonly List<string> elders = [.. elders];
    private double nextRequest;

    /// <summary>As one of the elders named him; null before that.</summary>
    private string? owner;

    /// <summary>Whose answer counts.</summary>
    public string Asked { get; private set; } = "";

    public bool WasOwner => wasOwner;

    /// <summary>They are gone by now, so nobody knows better than the player.</summary>
    public bool IsAlone => elders.Count == 0;

    public bool IsLate(double now) => now > end;

    /// <summary>One of the elders has shown the way to the party's owner.</summary>
    public void Follow(string owner)
    {
        this.owner = owner;
        if (owner != Asked)
            nextRequest = 0;
    }

    public void Miss(string userId)
    {
        elders.Remove(userId);
        if (owner == userId)
            owner = null;
        nextRequest = 0;
    }

    /// <summary>True when it is time to ask <see cref="Asked"/> for the party.</summary>
    /// <remarks>An owner who is still on his way back himself doesn't hear it, so he is asked in turn with who named him.</remarks>
    public bool TryAsk(double now)
    {
        if (now < nextRequest || IsAlone)
            return false;
        nextRequest = now + SecondsBetweenRequests;
        Asked = owner is not null && Asked != owner ? owner : elders[0];
        return true;
    }
}
