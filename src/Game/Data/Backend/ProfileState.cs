using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>
/// Where the player's profile is at home at the moment. Nobody else decides that: whoever notices something tells it here, and the rest
/// of the game asks.
/// </summary>
public sealed class ProfileState : WorldModule
{
    private ProfileStage beforeMove;
    private string otherProfile = "";
    private string? chosenProfile;
    private bool isLookingRound;
    private (long Earned, string? Purchases, DateTime Day) whenLeft;

    public static ProfileState Current => World.Current.Module<ProfileState>();

    public ProfileStage Stage { get; private set; }

    /// <summary>The player went on with another program, and hasn't said yet whether he comes back to this one.</summary>
    public bool IsUndecided => Stage == ProfileStage.Elsewhere && !isLookingRound;

    /// <summary>The game starts, for the first time or anew.</summary>
    public void StartOver() => Stage = ProfileStage.LoggingIn;

    /// <summary>A login begins. While the game starts nothing is settled before; later on the player plays on meanwhile.</summary>
    public void LogIn()
    {
        if (Stage != ProfileStage.LoggingIn)
            Stage = ProfileStage.Apart;
    }

    /// <summary>The login has found out which copy holds.</summary>
    /// <param name="isGuest">The account's copy is another device's, and stays.</param>
    public void Settle(bool isGuest) => Stage = isGuest ? ProfileStage.Guest : ProfileStage.Here;

    /// <summary>The login has found another profile.</summary>
    public void Ask(string other) => (Stage, otherProfile) = (ProfileStage.Asking, other);

    /// <summary>The player has said which of the two profiles he wants. The next login does it.</summary>
    public void Choose(bool isOther)
    {
        if (Stage == ProfileStage.Asking)
            (Stage, chosenProfile) = (ProfileStage.Apart, isOther ? otherProfile : ProfileOrder.IdOf(UserDBManager.user.Current));
    }

    /// <summary>What the player has chosen, once; null when he wasn't asked.</summary>
    public string? TakeChoice()
    {
        var choice = chosenProfile;
        chosenProfile = null;
        return choice;
    }

    /// <summary>The backend isn't as this program left it, or the account has been opened for the player's other devices: the next login compares.</summary>
    public void Doubt()
    {
        if (Stage is ProfileStage.Here or ProfileStage.Guest)
            Stage = ProfileStage.Apart;
    }

    /// <summary>The player went on with another program.</summary>
    public void Leave()
    {
        if (Stage is ProfileStage.LoggingIn or ProfileStage.Elsewhere)
            return;
        // What waits for the end of a match was done before.
        UserDBManager.Flush();
        whenLeft = Wealth(UserDBManager.user.Current);
        isLookingRound = false;
        if (Stage == ProfileStage.Moving)
            beforeMove = ProfileStage.Elsewhere;
        else
            Stage = ProfileStage.Elsewhere;
    }

    /// <summary>He doesn't come back, and looks round in peace until he wants more.</summary>
    public void LookRound() => isLookingRound = true;

    /// <summary>He wants more than to look round.</summary>
    public void AskAgain() => isLookingRound = false;

    /// <summary>He goes on here.</summary>
    public void ComeBack()
    {
        if (Stage == ProfileStage.Elsewhere)
            Stage = ProfileStage.Apart;
    }

    /// <summary>The client is about to speak for another account.</summary>
    public void Move()
    {
        if (Stage != ProfileStage.Moving)
            (Stage, beforeMove) = (ProfileStage.Moving, Stage);
    }

    /// <summary>It speaks for the profile's own account again.</summary>
    public void StayPut()
    {
        if (Stage == ProfileStage.Moving)
            Stage = beforeMove;
    }

    /// <summary>The other account has this very profile, so the next login compares the copies instead of leaving this one behind.</summary>
    public void Arrive()
    {
        if (Stage == ProfileStage.Moving)
            Stage = ProfileStage.Apart;
    }

    /// <summary>
    /// Whether a change counts. Of a program that was left behind only what the player earned, paid or got for the day does: whatever
    /// else it saves mustn't look like progress.
    /// </summary>
    internal bool Counts(UserRecord changed)
    {
        if (Stage != ProfileStage.Elsewhere)
            return true;
        var now = Wealth(changed);
        var isMore = now != whenLeft;
        whenLeft = now;
        return isMore;
    }

    private static (long, string?, DateTime) Wealth(UserRecord user) => (ProfileOrder.Earned(user), user.deliveredPurchases, user.lastLoginDate.Date);
}
