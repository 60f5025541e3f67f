using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <inheritdoc cref="IPlayerPrefsService"/>
[InjectionAlias(typeof(IPlayerPrefsService))]
public sealed class PlayerPrefsService : Service, IPlayerPrefsService;
