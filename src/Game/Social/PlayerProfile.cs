using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <summary>The side panel with the player's own standing, friends and messages.</summary>
public sealed class PlayerProfile : DIBehaviour;
