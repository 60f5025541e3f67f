using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <inheritdoc cref="ILocaleService"/>
[InjectionAlias(typeof(ILocaleService))]
public sealed class LocaleService : Service, ILocaleService;
