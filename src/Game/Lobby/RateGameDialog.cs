using Sixfold.Game.Ui;

namespace Sixfold.Game.Services;

/// <summary>Asks for an opinion.</summary>
public sealed class RateGameDialog : BaseViewController;
