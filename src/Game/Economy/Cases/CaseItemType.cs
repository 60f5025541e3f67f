namespace Sixfold.Game.Economy;

/// <summary>The ground of a card.</summary>
public enum CaseItemType
{
    Regular = 0,
    Exotic = 1,

    /// <summary>The store sells the thing.</summary>
    Premuim = 2,
}
