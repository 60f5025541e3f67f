namespace Sixfold.Game.Data;

public enum MoneyType
{
    None = 0,

    /// <summary>Cash.</summary>
    SoftCurrency = 1,

    /// <summary>Gold.</summary>
    HardCurrency = 2,

    /// <summary>Keys that open cases.</summary>
    KeysCurrency = 3,
}
