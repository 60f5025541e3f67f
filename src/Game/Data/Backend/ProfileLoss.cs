namespace Sixfold.Game.Data;

/// <summary>What a losing copy of the player's profile has that the winning one lacks, as far as the player would miss it.</summary>
/// <param name="Matches">With zombie levels won.</param>
/// <param name="Purchases">For real money.</param>
/// <param name="Rewards">Those of the day, and what an operator gave.</param>
internal sealed record ProfileLoss(long Matches, int Purchases, long Rewards)
{
    public bool IsNothing => Matches <= 0 && Purchases <= 0 && Rewards <= 0;

    public static ProfileLoss Between(UserRecord loser, UserRecord winner)
    {
        var isSame = ProfileOrder.IdOf(loser) == ProfileOrder.IdOf(winner);
        // Today's reward isn't lost: the player can still take it.
        var hasDay = isSame && loser.lastLoginDate.Date > winner.lastLoginDate.Date && loser.lastLoginDate.Date < DateTime.UtcNow.Date;
        var known = PurchasesOf(winner);
        return new ProfileLoss(
            isSame ? Tally.Missing(winner.deviceMatches, loser.deviceMatches) : ProfileOrder.Earned(loser),
            PurchasesOf(loser).Reverse().TakeWhile(one => !known.Contains(one)).Count(),
            Tally.Missing(winner.patches, loser.patches) + (hasDay ? 1 : 0));
    }

    /// <summary>The last ones, the newest at the end. What came before one that both copies have, the other may only have forgotten.</summary>
    private static string[] PurchasesOf(UserRecord user) => (user.deliveredPurchases ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries);
}
