using Sixfold.Engine;
using Sixfold.Game.Players;
using Sixfold.Game.Social;

namespace Sixfold.Game.Parties;

// The way back into the party after a break of the player's line, or of the server.
public sealed partial class PartyService
{
    /// <summary>Whoever comes into the channel for the first time so late after he joined may have been missed before.</summary>
    private const double SecondsToEnter = 5;

    /// <summary>The others may still be on their way back, too.</summary>
    private const double SecondsToComeBack = 25;

    private PartyReturn? comingBack;
    private double joined;

    /// <summary>The player has been in the channel of this party.</summary>
    private string enteredChannel = "";

    public void OnEntered(string channel, IReadOnlyList<string> before)
    {
        if (Current is not { } party || party.LobbyID != channel || PlayFabService.OwnId is not { } me)
            return;
        var isFirstTime = enteredChannel != channel && World.Clock.RealNow - joined < SecondsToEnter;
        enteredChannel = channel;
        if (isFirstTime)
            return;
        var elders = before.Contains(me) ? [] : before.Where(id => party.GetLobbyMember(id) is not null || guests.IsLost(id)).ToList();
        if (elders.Count == 0)
        {
            // Nobody has missed him, but what he said without a line was lost, and so may be what was said to him.
            CatchUp(party);
            return;
        }
        comingBack = new PartyReturn(elders, World.Clock.RealNow + SecondsToComeBack, party.IsOwner);
        // Until they have answered he leads nobody.
        if (party.IsOwner && elders.Find(id => party.GetLobbyMember(id) is not null) is { } elder)
            party.Follow(elder);
    }

    public void OnGone(string channel, string userId)
    {
        if (Current?.LobbyID != channel)
            return;
        comingBack?.Miss(userId);
        if (Current.GetLobbyMember(userId) is null)
            return;
        LetGo(userId, static (party, id) => party.CheckMissingMember(party.LobbyID, id));
        guests.Lose(userId);
    }

    private void GoOnComingBack()
    {
        if (comingBack is not { } way || !chatService.IsConnected)
            return;
        if (way.IsAlone)
            Stand(isOwner: way.WasOwner);
        else if (way.IsLate(World.Clock.RealNow))
            EndWithoutPlayer(way.Asked);
        else if (way.TryAsk(World.Clock.RealNow))
            AskForParty(way.Asked);
    }

    /// <summary>Nobody knows better than the player's own copy.</summary>
    private void Stand(bool isOwner)
    {
        comingBack = null;
        if (!isOwner || Current is not { } party || PlayFabService.OwnId is not { } me)
            return;
        party.Follow(me);
        CatchUp(party);
    }

    private void CatchUp(TeamLobby party)
    {
        if (party.IsOwner)
            party.SendLobbyInfoToMembers(false);
        else
            AskForParty(party.LobbyOwner);
    }

    private void EndWithoutPlayer(string by)
    {
        var (name, picture) = (Current?.GetLobbyMember(by)?.UserName ?? "", PictureOf(by));
        Leave(Current, fromGameEnd: IsInMatch);
        Tell(FriendRecivedInfoType.RemovedFromLobby, by, name, picture);
    }
}
