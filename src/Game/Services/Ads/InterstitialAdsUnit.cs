namespace Sixfold.Game.Services;

/// <summary>For what comes between a match and the lobby.</summary>
public sealed class InterstitialAdsUnit : AdsUnitBase
{
    protected override AdsKind Kind => AdsKind.Interstitial;
}
