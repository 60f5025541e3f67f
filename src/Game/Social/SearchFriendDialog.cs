using Sixfold.Game.Ui;

namespace Sixfold.Game.Social;

/// <summary>Finds a player by name.</summary>
public sealed class SearchFriendDialog : BaseViewController;
