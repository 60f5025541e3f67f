using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>Shows that a match is being searched for while the player does something else.</summary>
public sealed class SearchMatchWidget : BaseViewController;
