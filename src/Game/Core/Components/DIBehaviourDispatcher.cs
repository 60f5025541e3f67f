namespace Sixfold.Game.Core;

/// <summary>Lets scenes send a notification from a button or a mark in an animation.</summary>
public class DIBehaviourDispatcher : DIBehaviour
{
    public void CoreDispatch(NotificationType notificationType) => Dispatch(notificationType);
}
