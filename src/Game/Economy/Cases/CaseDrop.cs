using Sixfold.Game.Data;

namespace Sixfold.Game.Economy;

/// <summary>What came out of a case. It belongs to the player already.</summary>
/// <param name="CaseId">Of the case's record.</param>
/// <param name="Entry">What the case says of the thing.</param>
/// <param name="Item">The thing.</param>
/// <param name="Gold">Paid in place of a thing that the player had already; 0 when the player got the thing.</param>
public sealed record CaseDrop(int CaseId, ChestItem Entry, ItemRecord Item, int Gold)
{
    public bool IsDuplicate => Gold > 0;
}
