using Sixfold.Engine;
using Sixfold.Game.Players;
using Sixfold.Game.Social;

namespace Sixfold.Game.Parties;

// The way back into the party after the player's connection or the server was gone.
public sealed partial class PartyService
{
    /// <summary>A player who enters the channel for the first time, but this long after he joined, may have been given up by the others.</summary>
    private const double SecondsToEnter = 5;

    /// <summary>Long enough for the others to come back first, if the break was the server's.</summary>
    private const double SecondsToComeBack = 25;

    private PartyReturn? comingBack;
    private double joined;

    /// <summary>The last party channel that the player has entered; blank for none.</summary>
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
        comingBack = null;
        if (elders.Count == 0)
        {
            CatchUp(party);
            return;
        }
        comingBack = new PartyReturn(elders, World.Clock.RealNow + SecondsToComeBack, party.IsOwner);
        // An owner who comes back decides nothing until the others have told who owns the party now.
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
        else if (way.IsLate(World.Clock.RealNow) && way.IsSure)
            Stand(isOwner: false);
        else if (way.IsLate(World.Clock.RealNow))
            EndWithoutPlayer(way.Asked);
        else if (way.TryAsk(World.Clock.RealNow))
            AskForParty(way.Asked);
    }

    /// <summary>The search for a newer copy is over: the player's own one holds.</summary>
    private void Stand(bool isOwner)
    {
        comingBack = null;
        if (!isOwner || Current is not { } party || PlayFabService.OwnId is not { } me)
            return;
        party.Follow(me);
        CatchUp(party);
    }

    /// <summary>
    /// Messages from and to the player may be lost, though nobody in the channel has been there longer. The owner may still be on the way there,
    /// and doesn't hear the first request.
    /// </summary>
    private void CatchUp(TeamLobby party)
    {
        if (party.IsOwner)
            party.SendLobbyInfoToMembers(false);
        else
            comingBack = new PartyReturn([party.LobbyOwner], World.Clock.RealNow + SecondsToComeBack, wasOwner: false) { IsSure = true };
    }

    /// <summary>The others went on without the player.</summary>
    /// <param name="by">The member who said so, or who didn't answer.</param>
    private void EndWithoutPlayer(string by)
    {
        var (name, picture) = (Current?.GetLobbyMember(by)?.UserName ?? "", PictureOf(by));
        Leave(Current, fromGameEnd: netService.IsInMatch);
        Tell(FriendRecivedInfoType.RemovedFromLobby, by, name, picture);
    }
}
