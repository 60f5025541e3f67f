using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Social;

/// <summary>The side panel with the player's own standing, friends and messages.</summary>
public sealed class PlayerProfile : DIBehaviour
{
    /// <summary>Where it hangs while it is closed and open, in reference pixels.</summary>
    public float closePositionX, openPositionX;

    /// <summary>1 while it is closed, 0 while it is open.</summary>
    public float GetPercentExpanded() => ((RectTransform)Transform).AnchoredPosition.X / (closePositionX - openPositionX);
}
