using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

/// <summary>Moves something along with the player's side panel.</summary>
/// <param name="owner">The component that uses this; the movement ends with it.</param>
/// <param name="move">Told in each frame of a slide how far the panel is closed, from 0 to 1.</param>
internal sealed class SidePanelFollower(Component owner, Action<float> move)
{
    private Routine? following;
    private PlayerProfile? panel;

    /// <summary>For <see cref="NotificationType.OnPlayerProfileStartOpenClose"/>.</summary>
    public void OnStart(NotificationType _, NotificationParams? data)
    {
        following?.Stop();
        panel = (data as PlayerProfileStartOpenCloseParams)?.PlayerProfile;
        following = owner.StartRoutine(Follow());
    }

    /// <summary>For <see cref="NotificationType.OnPlayerProfileCompleteOpenClose"/>.</summary>
    public void OnComplete(NotificationType _, NotificationParams? _1)
    {
        following?.Stop();
        // The panel may have gone its last step only now.
        Move();
    }

    private IEnumerator Follow()
    {
        while (panel.Exists())
        {
            Move();
            yield return null;
        }
        Move();
    }

    /// <summary>One that went with its screen is closed.</summary>
    private void Move() => move(panel.Exists() ? panel.GetPercentExpanded() : 1);
}
