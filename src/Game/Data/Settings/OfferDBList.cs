namespace Sixfold.Game.Data;

/// <summary>The offers a player has bought, as his record keeps them.</summary>
public sealed class OfferDBList
{
    public List<OfferDBItem> offers = [];
}
