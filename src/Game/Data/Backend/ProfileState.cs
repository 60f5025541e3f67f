using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>
/// Knows whether the player is here, elsewhere or on the way between accounts. Only this class changes that: who notices something reports it here,
/// and the rest of the game asks.
/// </summary>
public sealed class ProfileState : WorldModule
{
    private bool isElsewhereAfterMove;
    private string otherProfile = "";
    private string? chosenProfile;
    private bool isLookingRound;
    private (long Earned, string? Purchases, DateTime Day) whenLeft;

    public static ProfileState Current => World.Current.Module<ProfileState>();

    public ProfileStage Stage { get; private set; }

    /// <summary>The player went on with another program, and hasn't decided yet whether to come back to this one.</summary>
    public bool IsUndecided => Stage == ProfileStage.Elsewhere && !isLookingRound;

    /// <summary>The game starts, for the first time or anew.</summary>
    public void StartOver() => Stage = ProfileStage.LoggingIn;

    /// <summary>
    /// A login begins. During the game's start the stage stays; later the player plays on, but nothing is uploaded until the copies are compared.
    /// </summary>
    public void LogIn()
    {
        if (Stage != ProfileStage.LoggingIn)
            Stage = ProfileStage.Apart;
    }

    /// <summary>The login has found out which copy holds.</summary>
    /// <param name="isGuest">Another device wrote the account's copy, and it stays on the backend.</param>
    public void Settle(bool isGuest) => Stage = isGuest ? ProfileStage.Guest : ProfileStage.Here;

    /// <summary>The login has found another profile in the account: the player has to choose.</summary>
    public void Ask(string other) => (Stage, otherProfile) = (ProfileStage.Asking, other);

    /// <summary>The player has chosen one of the two profiles. The next login carries it out.</summary>
    public void Choose(bool isOther)
    {
        if (Stage == ProfileStage.Asking)
            (Stage, chosenProfile) = (ProfileStage.Apart, isOther ? otherProfile : ProfileOrder.IdOf(UserDBManager.user.Current));
    }

    /// <summary>The profile that the player has chosen, handed out once; null when there was no choice.</summary>
    public string? TakeChoice()
    {
        var choice = chosenProfile;
        chosenProfile = null;
        return choice;
    }

    /// <summary>
    /// What the last login found may no longer hold: something on the backend has changed without this program, the player's other devices may
    /// write there now, or there is no login any more to ask about. The next one compares the copies.
    /// </summary>
    public void Doubt()
    {
        if (Stage is ProfileStage.Here or ProfileStage.Guest or ProfileStage.Asking)
            Stage = ProfileStage.Apart;
    }

    /// <summary>The player went on with another program.</summary>
    public void Leave()
    {
        if (Stage is ProfileStage.LoggingIn or ProfileStage.Elsewhere)
            return;
        // Saves that wait for the end of a match were made before the player left, so they still count.
        UserDBManager.Flush();
        whenLeft = Wealth(UserDBManager.user.Current);
        isLookingRound = false;
        if (Stage == ProfileStage.Moving)
            isElsewhereAfterMove = true;
        else
            Stage = ProfileStage.Elsewhere;
    }

    /// <summary>The player stays with the other program, and only looks round in this one without being asked again.</summary>
    public void LookRound() => isLookingRound = true;

    /// <summary>The player wants to do more here than look round, so the question comes again.</summary>
    public void AskAgain() => isLookingRound = false;

    /// <summary>The player goes on with this program.</summary>
    public void ComeBack()
    {
        if (Stage == ProfileStage.Elsewhere)
            Stage = ProfileStage.Apart;
    }

    /// <summary>The connection is about to speak for another account.</summary>
    public void Move()
    {
        if (Stage != ProfileStage.Moving)
            (Stage, isElsewhereAfterMove) = (ProfileStage.Moving, Stage == ProfileStage.Elsewhere);
    }

    /// <summary>The move has failed. The connection may speak for either account, so the next login returns to this device's own.</summary>
    public void StayPut()
    {
        if (Stage == ProfileStage.Moving)
            Stage = isElsewhereAfterMove ? ProfileStage.Elsewhere : ProfileStage.Apart;
    }

    /// <summary>
    /// The move is done, and the new account has a copy of this same profile. The next login compares the two instead of removing the one here.
    /// </summary>
    public void Arrive()
    {
        if (Stage == ProfileStage.Moving)
            Stage = ProfileStage.Apart;
    }

    /// <summary>
    /// Whether a saved change counts as progress. After the player went on elsewhere, only matches, purchases and rewards of the day do: what else
    /// this program saves by itself mustn't look newer than the player's real profile.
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
