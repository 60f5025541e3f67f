namespace Sixfold.Game.Data;

/// <summary>How an account is reached.</summary>
public enum AccountType
{
    /// <summary>Through this device.</summary>
    Custom = 0,
    Google = 1,
    Facebook = 2,
}
