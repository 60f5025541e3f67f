using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The player's dog.</summary>
public sealed class DogScreen : BaseViewController;
