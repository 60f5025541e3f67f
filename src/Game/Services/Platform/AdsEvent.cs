namespace Sixfold.Game.Services;

/// <summary>What becomes of an advertisement.</summary>
public enum AdsEvent
{
    Loaded,
    LoadFailed,
    ShowFailed,
    Rewarded,
    Hidden,
}
