using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>Covers the way into a level.</summary>
public sealed class LoadingScreen : BaseViewController;
