namespace Sixfold.Game.Data;

/// <summary>What other players may see of a profile.</summary>
public record struct PlayerPublicData(int Rating, int SoftCurrency, int HardCurrency, int KeysCurrency)
{
    public override readonly string ToString() =>
        $"[Rating={Rating} SoftCurrency={SoftCurrency} HardCurrency={HardCurrency} KeysCurrency={KeysCurrency}]";
}
