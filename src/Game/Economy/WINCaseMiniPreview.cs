namespace Sixfold.Game.Economy;

/// <summary>The card of one kind of case.</summary>
public sealed class WINCaseMiniPreview
{
    /// <summary>Of the case's record.</summary>
    public int caseId;

    public WINCaseMiniItem? prefab;
}
