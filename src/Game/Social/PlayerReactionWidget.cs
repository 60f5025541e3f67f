using Sixfold.Game.Ui;

namespace Sixfold.Game.Social;

/// <summary>Reactions to what others did.</summary>
public sealed class PlayerReactionWidget : BaseViewController;
