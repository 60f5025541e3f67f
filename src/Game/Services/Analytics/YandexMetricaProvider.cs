using System.Collections;
using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Tells nobody anything; it is ready a frame after its start.</summary>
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
