using System.Globalization;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>What players and bots say to each other.</summary>
public abstract partial class BaseGameMode
{
    /// <summary>Stands in place of a record's id when the reaction is meant for everybody.</summary>
    public const int Everybody = -404;

    /// <summary>The ids of all texts that players can say to each other begin with this; a number from 1 on follows.</summary>
    public const string ReactionTexts = "ids_reaction_message_";

    /// <summary>Number of the text "That was close!", which would be mockery after most matches.</summary>
    private const int CloseMatchText = 5;

    /// <summary>The largest lead with which a match still counts as close.</summary>
    private const int CloseMatchLead = 2;

    /// <summary>Global event: record ids of the sender and the receiver, <see cref="ReactionType"/>, text or emoticon.</summary>
    public static readonly NamedEvent<Action<int, int, int, string>> ReactionReport = new("OnReactionReport");

    [Inject] protected readonly ILocaleService localeService = null!;

    /// <summary>Shows a reaction to everyone in the match. Screens hear of it by <see cref="ReactionReport"/>.</summary>
    /// <param name="fromActorId">Record id of the participant who reacts.</param>
    /// <param name="toActorId">Record id of the participant it is meant for.</param>
    /// <param name="reactionType">What <paramref name="reactionId"/> names.</param>
    /// <param name="reactionId">A text or an emoticon.</param>
    /// <param name="delay">Seconds until it is sent.</param>
    public void SendReaction(int fromActorId, int toActorId, ReactionType reactionType, string reactionId, float delay) =>
        CallLater(() => View?.Call(nameof(SendReactionRPC), CallTarget.All, fromActorId, toActorId, (int)reactionType, reactionId), delay);

    /// <summary>Half of the time a text, else an emoticon.</summary>
    /// <inheritdoc cref="SendReaction" path="/param"/>
    public void SendRandomReactionFromBot(int fromActorId, int toActorId, float delay)
    {
        var isClose = Math.Abs(TeamPoints[0] - TeamPoints[1]) <= CloseMatchLead;
        // The last text is only for team mates.
        int[] texts = [.. Enumerable.Range(1, Math.Max(0, localeService.GetStrings(ReactionTexts).Length - 1)).Where(text => isClose || text != CloseMatchText)];
        if (URandom.gameplay.value > 0.5f && texts.Length > 0)
            SendReaction(fromActorId, toActorId, ReactionType.Message, string.Create(CultureInfo.InvariantCulture, $"{ReactionTexts}{texts[URandom.gameplay.Range(0, texts.Length)]}"), delay);
        else if (EmoticonsData.Instance.GetAllEmoticons is [_, ..] emoticons)
            SendReaction(fromActorId, toActorId, ReactionType.Emoticon, emoticons[URandom.gameplay.Range(0, emoticons.Length)].id.ToString(CultureInfo.InvariantCulture), delay);
    }

    private void OnReactionChanged(NotificationType type, NotificationParams? sent)
    {
        if (sent?.GetData is object[] and [int from, int to, ReactionType reaction, string id, float delay])
            SendReaction(from, to, reaction, id, delay);
    }

    [RemoteCall(FromAnyone = true, MostASecond = 6)]
    private void SendReactionRPC(int fromActorId, int toActorId, int reactionType, string reactionId, Player sender)
    {
        if (fromActorId == sender.ActorNumber || (fromActorId < 0 && sender.IsMaster))
            NamedEvents.Execute(NamedEvents.Global, ReactionReport, fromActorId, toActorId, reactionType, reactionId);
    }
}
