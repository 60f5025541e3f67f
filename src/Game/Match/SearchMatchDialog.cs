using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>The search for a match.</summary>
public sealed class SearchMatchDialog : BaseViewController;
