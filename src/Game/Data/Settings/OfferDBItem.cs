namespace Sixfold.Game.Data;

public sealed class OfferDBItem
{
    public string offerID = "";
    public int boughtCount;
}
