using Sixfold.Engine;
using Sixfold.Game.Players;
using Sixfold.Game.Social;

namespace Sixfold.Game.Parties;

// The way back into the party after the player's connection or the server was gone.
public sealed partial class PartyService
{
    /// <summary>A player who enters the channel for the first time, but this long after he joined, may have been given up by the others.</summary>
    private const double SecondsToEnter = 5;

    /// <summary>How long a player who is alone now keeps the party for a member whose connection is lost.</summary>
    private const double SecondsToWait = 60;

    private PartyReturn? comingBack;

    /// <summary>The last member whose connection was lost, and until when the player waits for him if nobody else is there.</summary>
    private (TeamLobby.TeamLobbyMember Member, double Until)? missed;
    private double joined;

    /// <summary>The last party channel that the player has entered; blank for none.</summary>
    private string enteredChannel = "";

    public void OnEntered(string channel, IReadOnlyList<string> before)
    {
        if (Current is not { } party || party.LobbyID != channel || PlayFabService.OwnId is not { } me)
            return;
        var isFirstTime = enteredChannel != channel && World.Clock.RealNow - joined < SecondsToEnter;
        enteredChannel = channel;
        // A new login enters once more, while the player may still be asking those whom he met there a moment ago.
        if (isFirstTime)
            return;
        if (comingBack is { IsSure: false } way && before.Contains(me))
        {
            // Whoever stands behind the player has come back after him, and asks him.
            foreach (var later in before.SkipWhile(id => id != me))
                way.Miss(later);
            return;
        }

        var elders = before.Contains(me) ? [] : before.Where(id => !party.IsRemoved(id)).ToList();
        comingBack = null;
        if (elders.Count == 0)
        {
            CatchUp(party);
            return;
        }
        comingBack = new PartyReturn(elders, party.IsOwner);
        // An owner who comes back decides nothing until the others have told who owns the party now.
        if (party.IsOwner && elders.Find(id => party.GetLobbyMember(id) is not null) is { } elder)
            party.Follow(elder);
    }

    public void OnGone(string channel, string userId, bool hasLeft)
    {
        if (Current?.LobbyID != channel)
            return;
        comingBack?.Miss(userId);
        if (!hasLeft && Current.GetLobbyMember(userId) is { } member)
            missed = (member, World.Clock.RealNow + SecondsToWait);
        var wasOwner = Current.LobbyOwner == userId;
        LetGo(userId, static (party, id) => party.CheckMissingMember(party.LobbyID, id));
        if (!wasOwner || Current is not { } party)
            return;
        // Whoever owns the party now may play a match that the others haven't heard of. And a player who was just coming back may have missed who it is.
        if (!party.IsOwner && comingBack is null or { IsAlone: true, WasOwner: false })
            CatchUp(party);
        else if (party.IsOwner && !netService.IsInMatch)
            party.CancelStart();
    }

    private void GoOnComingBack()
    {
        if (comingBack is not { } way || !chatService.IsConnected)
            return;
        if (way.IsAlone)
            Stand(isOwner: way.WasOwner);
        else if (way.TryAsk(World.Clock.RealNow))
            AskForParty(way.Asked);
    }

    /// <summary>The search for a newer copy is over: the player's own one holds.</summary>
    private void Stand(bool isOwner)
    {
        var isSure = comingBack is { IsSure: true };
        comingBack = null;
        if (Current is not { } party || PlayFabService.OwnId is not { } me)
            return;
        if (!isOwner)
        {
            // The owner by this copy may know of another one.
            if (!isSure)
                CatchUp(party);
            return;
        }
        party.Follow(me);
        // The start may be that of an owner who is gone.
        if (!netService.IsSearching && !netService.IsInMatch)
            party.CancelStart();
        CatchUp(party);
    }

    /// <summary>
    /// Messages from and to the player may be lost, though nobody in the channel has been there longer. The owner may still be on the way there,
    /// and doesn't hear the first request.
    /// </summary>
    private void CatchUp(TeamLobby party)
    {
        if (party.IsOwner)
        {
            party.SendLobbyInfoToMembers(false);
            party.RepeatRemovals();
        }
        else
        {
            comingBack = new PartyReturn([party.LobbyOwner], wasOwner: false) { IsSure = true };
        }
    }

    /// <summary>
    /// Another member speaks as the owner. The player may have missed that he is, so he asks the owner of his own copy, and then that member.
    /// </summary>
    private void DoubtOwner(string userId)
    {
        if (comingBack is null && userId != PlayFabService.OwnId && Current is { IsOwner: false } party && party.LobbyOwner != userId && party.GetLobbyMember(userId) is not null)
            comingBack = new PartyReturn([party.LobbyOwner, userId], wasOwner: false) { IsSure = true };
    }

    /// <summary>A player who is alone waits a while for the last member whose connection was lost, also if others left after that one.</summary>
    private void Wait()
    {
        if (missed is not var (member, until)
            || (World.Clock.RealNow <= until && Current is { } party && party.GetLobbyMember(member.UserId) is null && !party.IsRemoved(member.UserId)))
            return;
        missed = null;
        if (IsForsaken)
            Tell(FriendRecivedInfoType.LeftLobby, member.UserId, member.UserName, member.AvatarId);
    }
}
