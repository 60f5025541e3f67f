using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>The records of all participants, in step on every client.</summary>
public abstract partial class BaseGameMode
{
    /// <summary>
    /// News that players sent of their own records before the master had sent this client those records. They are kept because the master's
    /// copy may be older, and the players won't send them again.
    /// </summary>
    private readonly Dictionary<Player, object?[]> newsAhead = [];

    /// <summary>
    /// The character that each player named as the player's own last. Only that player's client knows when it gets another, so this holds
    /// against any copy of the master's, whichever came first.
    /// </summary>
    private readonly Dictionary<Player, int> ownCharacters = [];

    /// <summary>Kills of team 0 and team 1 by participants whose places others have taken since. The teams keep the points.</summary>
    protected int[] KillsGone { get; } = [0, 0];

    public PlayerGameInfo? GetPlayerGameInfoById(int id)
    {
        // No lambda: this is asked each frame.
        foreach (var info in playerGameInfos)
            if (info.id == id)
                return info;
        return null;
    }

    /// <summary>
    /// Whose character it is. A player's is that of the one to whom the server has given it, whatever he says when he makes it; who stands behind a
    /// bot's says the master.
    /// </summary>
    public PlayerGameInfo? GetPlayerGameInfoOf(PhotonView? character) => character switch
    {
        { Player: { } player } => GetPlayerGameInfoById(player.ActorNumber),
        { InstantiationData: [int id and < 0, ..] } => GetPlayerGameInfoById(id),
        _ => null,
    };

    public PlayerGameInfo? GetPlayerGameInfoByPlayfabId(string? playfabId) =>
        string.IsNullOrEmpty(playfabId) ? null : playerGameInfos.Find(info => info.playfabId == playfabId);

    /// <summary>The local player's record; null until the master has given the player a team.</summary>
    public PlayerGameInfo? GetOwnerPlayer() => GetPlayerGameInfoById(Network.Client.LocalPlayer.ActorNumber);

    /// <param name="team">-1 for both.</param>
    public int GetBotCount(int team) => playerGameInfos.Count(info => info.IsBot && (team < 0 || info.team == team));

    /// <inheritdoc cref="GetBotCount"/>
    public int GetTeamMemberCount(int team)
    {
        // Asked every second of a match.
        var count = 0;
        foreach (var info in playerGameInfos)
            if (team < 0 || info.team == team)
                count++;
        return count;
    }

    public PlayerGameInfo[] GetTeamMembers(int team) => [.. playerGameInfos.Where(info => info.team == team)];

    /// <summary>Members of team 0 and team 1.</summary>
    public int[] GetTeamsCount() => [GetTeamMemberCount(0), GetTeamMemberCount(1)];

    /// <summary>Whether this client changes and sends the record: the local player's own, and on the master also every bot's.</summary>
    public bool IsUnderOurControl(PlayerGameInfo? info) =>
        info != null && (info.id == Network.Client.LocalPlayer.ActorNumber || (info.IsBot && IsMaster));

    /// <summary>Sends a record that this client changed.</summary>
    /// <param name="info">One of <see cref="playerGameInfos"/>.</param>
    /// <param name="player">Null for everyone.</param>
    public void SyncGameInfo(PlayerGameInfo info, Player? player = null)
    {
        // Whoever has just made room for another may still be dying, and mustn't come back by that.
        if (!playerGameInfos.Contains(info))
            return;
        View?.Call(nameof(SyncGameInfoRPC), player, info.Serialize());
        Renumber(info);
        Tell(info);
    }

    /// <summary>Takes a participant out of the match, on every client. Only the master can.</summary>
    public void RemoveGameInfo(int id)
    {
        if (!IsMaster)
            return;
        View?.Call(nameof(RemoveGameInfoRPC), CallTarget.Others, id);
        Remove(id);
    }

    private static void Renumber(PlayerGameInfo info)
    {
        if (info.newId != 0)
            (info.id, info.newId) = (info.newId, 0);
    }

    private void Tell(PlayerGameInfo info) =>
        Dispatch(NotificationType.OnPlayerGameInfoUpdate, new PlayerGameInfoUpdateNotificationParams(info));

    [RemoteCall(FromAnyone = true, MostASecond = 0)]
    private void SyncGameInfoRPC(object?[] data, Player sender)
    {
        var sent = new PlayerGameInfo();
        if (!sent.Deserialize(data) || sent.team is not (0 or 1))
            return;
        if (sent.id == sender.ActorNumber && IsCharacterOf(sender, sent))
            ownCharacters[sender] = sent.photonViewId;
        var known = GetPlayerGameInfoById(sent.id);
        // This client knows best what its own participants have done; the master's copy may be older. Nor does anybody else become the local player.
        if ((known is not null && IsUnderOurControl(known)) || (GetOwnerPlayer() is { } own && sent.newId == own.id))
            return;
        if (!sender.IsMaster && !IsOwnNews(sent, known, sender))
        {
            if (known is null && sent.id == sender.ActorNumber)
                newsAhead[sender] = data;
            return;
        }
        if (known is null)
        {
            // The time isn't sent, because each client counts from its own start.
            sent.startPlayTime = Time.RealNow;
            playerGameInfos.Add(known = sent);
            TakeNewsAhead(known);
        }
        else
        {
            known.Deserialize(data);
        }
        if (Room?.FindPlayer(known.id) is { } player && ownCharacters.TryGetValue(player, out var character))
            known.photonViewId = character;
        Renumber(known);
        // The master says who the player is in the match, but what he carries he knows himself, also where he takes a record back from a bot.
        if (known == GetOwnerPlayer())
            MatchRecords.Describe(known, Network.Client.LocalPlayer);
        else if (Room?.FindPlayer(known.id) is { } bearer)
            known.rank = PlayerProperties.RankOf(bearer);
        Tell(known);
    }

    private void TakeNewsAhead(PlayerGameInfo known)
    {
        if (Room?.FindPlayer(known.id) is not { } player || !newsAhead.Remove(player, out var data))
            return;
        var sent = new PlayerGameInfo();
        if (sent.Deserialize(data) && IsOwnNews(sent, known, player))
            known.Deserialize(data);
    }

    /// <summary>Players may change their own records and characters, but only the master says who a player is and in which team.</summary>
    private static bool IsOwnNews(PlayerGameInfo sent, PlayerGameInfo? known, Player sender) =>
        known is not null && sent.id == sender.ActorNumber && sent.newId == 0 && sent.team == known.team && sent.playfabId == known.playfabId
        && IsCharacterOf(sender, sent);

    private static bool IsCharacterOf(Player player, PlayerGameInfo sent) =>
        sent.photonViewId == 0
        || (RoomClient.MakerOf(sent.photonViewId) == player.ActorNumber && (sent.GetPhotonView() is not { } character || character.Player == player));

    [RemoteCall]
    private void RemoveGameInfoRPC(int id)
    {
        // Nobody who is there makes room for another.
        if (Room?.FindPlayer(id) is null)
            Remove(id);
    }

    private void Remove(int id)
    {
        if (GetPlayerGameInfoById(id) is not { } info)
            return;
        playerGameInfos.Remove(info);
        KillsGone[info.team] += info.killCount;
        DestroyCharacter(info);
        Dispatch(NotificationType.OnPlayerGameInfoDelete, new PlayerGameInfoDeleteNotificationParams(id));
    }

    /// <summary>Only does something on the client that controls the character.</summary>
    protected static void DestroyCharacter(PlayerGameInfo info)
    {
        if (info.GetPhotonView() is { IsMine: true } view)
            Network.Destroy(view.Owner);
    }
}
