namespace Sixfold.Game.Services;

/// <summary>How an advertisement ended.</summary>
public enum AdvertisementResult
{
    FAILED = 0,
    SKIPPED = 1,
    FINISHED = 2,
}
