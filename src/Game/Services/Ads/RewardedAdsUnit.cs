namespace Sixfold.Game.Services;

/// <summary>For videos that the player watches for a reward.</summary>
public sealed class RewardedAdsUnit : AdsUnitBase
{
    protected override AdsKind Kind => AdsKind.Rewarded;

    public override void PlayAds()
    {
        Start();
        base.PlayAds();
    }
}
