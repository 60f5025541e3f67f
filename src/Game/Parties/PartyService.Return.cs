using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Players;

namespace Sixfold.Game.Parties;

// Who owns the party, and the way back into it after a break, in which the others may have gone on without the player.
public sealed partial class PartyService
{
    /// <summary>A player who enters the channel for the first time, but this long after he joined, may have been given up by the others.</summary>
    private const double SecondsToEnter = 5;

    /// <summary>How long a player who is alone now keeps the party for a member whose connection is lost.</summary>
    private const double SecondsToWait = 60;

    private readonly PartyQuestions questions;

    /// <summary>The last member whose connection was lost, and until when the player waits for him if nobody else is there.</summary>
    private (TeamLobby.TeamLobbyMember Member, double Until)? missed;
    private double joined;

    /// <summary>The last party channel that the player has entered; blank for none.</summary>
    private string enteredChannel = "";

    internal void OnEntered(string channel, IReadOnlyList<string> before)
    {
        if (Current is not { } party || party.LobbyID != channel || PlayFabService.OwnId is not { } me)
            return;
        var isFirstTime = enteredChannel != channel && World.Clock.RealNow - joined < SecondsToEnter;
        enteredChannel = channel;
        if (isFirstTime)
            return;
        // Whoever was removed while the owner had no line hasn't heard it.
        if (party.IsOwner)
            foreach (var stranger in before.Where(id => !party.Belongs(id)))
                chatService.RemoveFromLobby(stranger, stranger, party.LobbyID, party.Term);
        // After a short break only letters may be lost.
        if (before.Contains(me) && !party.IsOwner)
            questions.Consult(party.LobbyOwner);
        else
            ConsultAll(party);
    }

    internal void OnGone(string channel, string userId, bool hasLeft)
    {
        if (Current?.LobbyID != channel)
            return;
        if (!hasLeft && Current.GetLobbyMember(userId) is { } member)
            missed = (member, World.Clock.PatientNow + SecondsToWait);
        var wasOwner = Current.LobbyOwner == userId;
        LetGo(userId, static (party, id) => party.CheckMissingMember(party.LobbyID, id));
        if (hasLeft)
        {
            Current?.Forget(userId);
            questions.Forget(userId);
        }
        if (!wasOwner || Current is not { } party)
            return;
        // The next owner hears by himself that it is his turn, and tells all. He may play a match that the others haven't heard of.
        if (party.IsOwner)
            ConsultAll(party);
        else
            questions.Consult(party.LobbyOwner, isPatient: true);
    }

    /// <summary>Asks everybody whether there is a later owner. If the player owns the party himself, he also tells them how it stands.</summary>
    private void ConsultAll(TeamLobby party)
    {
        foreach (var userId in party.ListAll())
            questions.Consult(userId);
        if (!party.IsOwner)
            return;
        // The start may be that of an owner who is gone.
        if (!netService.IsSearching && !netService.IsInMatch)
            party.CancelStart();
        foreach (var userId in party.ListAll())
            chatService.SendLobbyInfo(userId, party, false);
    }

    /// <summary>
    /// A member tells how the party stands. The owner's word holds, also when he says that he isn't the owner any more; of what others say, only
    /// that there is a later one.
    /// </summary>
    /// <returns>False when the player's copy stays as it is.</returns>
    private bool Take(TeamLobby before, TeamLobby party, string userId)
    {
        var (isOwner, isBelieved) = (before.LobbyOwner == userId, questions.Hear(userId));
        if (!isOwner && !(isBelieved && before.IsOlderThan(party.Term, party.LobbyOwner)))
        {
            // Another one speaks as the owner. Whom the player takes for him knows whether that is so.
            if (!isBelieved && party.LobbyOwner == userId && (before.Belongs(userId) || before.Talk == party.Talk) && chatService.TakeErrand(userId))
                questions.Consult(before.LobbyOwner);
            return false;
        }

        var progress = party.Term - before.Term;
        if (party.IsOwner && progress < 0)
        {
            // Written before he heard that the player has handed the party over, even to him. Whoever was removed before that hasn't heard it either.
            chatService.SendLobbyInfo(userId, before, false);
            foreach (var stranger in party.ListAll().Where(id => !before.Belongs(id) && MaySendTo(id, userId)))
                chatService.RemoveFromLobby(stranger, stranger, party.LobbyID, party.Term);
            return false;
        }

        var isHandedOver = isOwner && progress > 0;
        var isKnown = party.GoOnFrom(before);
        if (before.IsOwner && !party.IsOwner)
        {
            // While the player still took himself for the owner he may have started a match, which nobody would follow him into.
            if (before.WaitPlayersInRoom)
                netService.StopSearch();
            // Some may have followed him, and the later owner needn't know of them.
            foreach (var member in before.GetLobbyMembers())
                chatService.SendLobbyInfo(member.UserId, party, false);
        }

        Replace(before, party);
        if (party.IsOwner && isHandedOver && party.GetLobbyMember(userId) is { } former)
        {
            Tell(FriendRecivedInfoType.HandedLobby, former.UserId, former.UserName, former.AvatarId);
        }
        else if (party.IsOwner && !before.IsOwner)
        {
            party.BeginTerm(before.Term);
            ConsultAll(party);
        }
        else if (!isKnown || (party.LobbyOwner != userId && !isHandedOver))
        {
            questions.Consult(party.LobbyOwner);
        }

        return true;
    }

    /// <summary>A player who is alone waits a while for the last member whose connection was lost, also if others left after that one.</summary>
    private void Wait()
    {
        if (missed is not var (member, until)
            || (World.Clock.PatientNow <= until && Current is { } party && party.GetLobbyMember(member.UserId) is null && party.Belongs(member.UserId)))
            return;
        missed = null;
        if (IsForsaken)
            Tell(FriendRecivedInfoType.LeftLobby, member.UserId, member.UserName, member.AvatarId);
    }
}
