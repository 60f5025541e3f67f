namespace Sixfold.Game.Data;

/// <summary>Something sold by the store.</summary>
public interface IAPItem
{
    string ProductID { get; }
}
