using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <inheritdoc cref="IMusicService"/>
[InjectionAlias(typeof(IMusicService))]
public sealed class MusicService : Service, IMusicService;
