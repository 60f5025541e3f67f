using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The player's options.</summary>
public sealed class SettingsScreen : BaseViewController;
