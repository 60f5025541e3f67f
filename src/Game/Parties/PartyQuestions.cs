using Sixfold.Engine;
using Sixfold.Game.Players;

namespace Sixfold.Game.Parties;

/// <summary>
/// Questions to members who may know of a later owner than the player does. Each is asked until he answers. The player believes him until then, and a
/// little longer, as an older word may have been on its way. All others he doesn't believe, or any member could make himself the owner.
/// </summary>
/// <param name="ask">Sends the question to a member.</param>
internal sealed class PartyQuestions(Action<string> ask)
{
    private const double SecondsBetweenRequests = 2;

    /// <summary>Whoever comes back later than that asks himself.</summary>
    private const double SecondsToAsk = 20;

    /// <summary>Those who were or will be asked, and until when each is believed: without end while he hasn't answered.</summary>
    private readonly Dictionary<string, double> consulted = [];

    private double nextRequest;
    private double lastRequest;

    private static double Now => Time.PatientNow;

    private bool IsDue => Now >= nextRequest && Now <= lastRequest;

    /// <param name="userId">Nothing happens for the player himself.</param>
    /// <param name="isPatient">He will tell it by himself, and is only asked if he doesn't.</param>
    public void Consult(string userId, bool isPatient = false)
    {
        if (userId == PlayFabService.OwnId)
            return;
        consulted[userId] = double.PositiveInfinity;
        nextRequest = Now + (isPatient ? SecondsBetweenRequests : 0);
        lastRequest = nextRequest + SecondsToAsk;
    }

    /// <summary>Each frame while the player has a line to the others.</summary>
    public void AskDue()
    {
        if (!IsDue)
            return;
        nextRequest = Now + SecondsBetweenRequests;
        foreach (var (userId, _) in consulted.Where(static member => double.IsInfinity(member.Value)))
            ask(userId);
    }

    /// <summary>A member tells how the party stands. True when he was asked, and is believed.</summary>
    public bool Hear(string userId)
    {
        if (!consulted.TryGetValue(userId, out var until) || Now > until)
            return false;
        // What was on its way before the question leaves answers nothing.
        if (!IsDue)
            consulted[userId] = Math.Min(until, Now + SecondsToAsk);
        return true;
    }

    public void Forget(string userId) => consulted.Remove(userId);

    public void Clear() => consulted.Clear();
}
