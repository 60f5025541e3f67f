using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <inheritdoc cref="ISoundService"/>
[InjectionAlias(typeof(ISoundService))]
public sealed class SoundService : Service, ISoundService;
