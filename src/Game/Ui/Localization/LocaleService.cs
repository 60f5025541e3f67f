using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Has no texts yet.</summary>
[InjectionAlias(typeof(ILocaleService))]
public sealed class LocaleService : Service, ILocaleService
{
    public string GetString(string localeId) => "";
}
