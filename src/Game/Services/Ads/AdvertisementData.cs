using Sixfold.Engine;

namespace Sixfold.Game.Services;

/// <summary>An advertisement that was started.</summary>
public sealed class AdvertisementData(AdvertisementType type)
{
    public AdvertisementType Type { get; } = type;

    /// <summary>FAILED until it ends otherwise.</summary>
    public AdvertisementResult Result { get; private set; }

    public bool IsDone { get; private set; }

    public void OnAdvertisementFinished(AdvertisementResult result)
    {
        (Result, IsDone) = (result, true);
        Log.Error("On Ads finished with result " + result);
    }
}
