namespace Sixfold.Online.Links;

internal enum LinkState
{
    Opening,
    Open,
    Closed,
}
