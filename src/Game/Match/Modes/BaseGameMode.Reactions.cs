using Sixfold.Game.Core;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>What players and bots answer each other with.</summary>
public abstract partial class BaseGameMode
{
    /// <summary>Shows a reaction to everyone in the match. Screens hear of it by the global event "OnReactionReport".</summary>
    /// <param name="fromActorId">Record id of who reacts.</param>
    /// <param name="toActorId">Record id of who is meant.</param>
    /// <param name="reactionType">What <paramref name="reactionId"/> names.</param>
    /// <param name="reactionId">A text or an emoticon.</param>
    /// <param name="delay">Seconds until it is sent.</param>
    public void SendReaction(int fromActorId, int toActorId, ReactionType reactionType, string reactionId, float delay) =>
        CallLater(() => View?.Call(nameof(SendReactionRPC), CallTarget.All, fromActorId, toActorId, (int)reactionType, reactionId), delay);

    private void OnReactionChanged(NotificationType type, NotificationParams? sent)
    {
        if (sent?.GetData is object[] and [int from, int to, ReactionType reaction, string id, float delay])
            SendReaction(from, to, reaction, id, delay);
    }

    [RemoteCall]
    private void SendReactionRPC(int fromActorId, int toActorId, int reactionType, string reactionId, Player sender)
    {
        if (fromActorId == sender.ActorNumber || (fromActorId < 0 && sender.IsMaster))
            NamedEvents.Execute(NamedEvents.Global, "OnReactionReport", fromActorId, toActorId, reactionType, reactionId);
    }
}
