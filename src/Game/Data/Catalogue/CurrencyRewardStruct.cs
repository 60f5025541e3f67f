namespace Sixfold.Game.Data;

public readonly record struct CurrencyRewardStruct(MoneyType currencyType, int currencyCount);
