namespace Sixfold.Game.Services;

public enum AdsKind
{
    Rewarded,

    /// <summary>Fills the screen and rewards nobody.</summary>
    Interstitial,
}
