using System.Collections;
using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>
/// Tells nobody anything; it is ready a frame after its start.
/// Only for whoever builds on the game, which itself uses <c>AmplitudeProvider</c>.
/// </summary>
public sealed class YandexMetricaProvider : DIBehaviour, IAnalyticsProvider
{
    public bool IsActivated { get; private set; }

    public void initialize() => StartRoutine(Activate());

    public Dictionary<string, object> GenerateDefaultDict() => [];

    public string GetItemIdFromIncomeMoneyReasons(IncomeMoneyReasons reason) => "";

    public string GetItemIdFromOutcomeMoneyReasons(OutcomeMoneyReasons reason) => "";

    private IEnumerator Activate()
    {
        yield return null;
        IsActivated = true;
    }
}
