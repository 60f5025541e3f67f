using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <inheritdoc cref="IDialogsService"/>
[InjectionAlias(typeof(IDialogsService))]
public sealed class DialogsService : Service, IDialogsService;
