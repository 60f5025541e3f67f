using System.Collections;

namespace Sixfold.Game.Parties;

/// <summary>
/// The members of a party in an order that all copies of the party share: a newcomer takes the place that was freed last, or the end when
/// none is free.
/// </summary>
internal sealed class LobbyMembers : IEnumerable<TeamLobby.TeamLobbyMember>
{
    private readonly List<TeamLobby.TeamLobbyMember?> places = [];
    private readonly Stack<int> free = [];

    public int Count => places.Count - free.Count;

    public TeamLobby.TeamLobbyMember? Find(string? userId) => places.Find(member => member != null && member.UserId == userId);

    public void Add(TeamLobby.TeamLobbyMember member)
    {
        if (free.TryPop(out var place))
            places[place] = member;
        else
            places.Add(member);
    }

    public TeamLobby.TeamLobbyMember? Remove(string userId)
    {
        var place = places.FindIndex(member => member != null && member.UserId == userId);
        if (place < 0)
            return null;

        var gone = places[place];
        places[place] = null;
        free.Push(place);
        return gone;
    }

    public IEnumerator<TeamLobby.TeamLobbyMember> GetEnumerator() => places.OfType<TeamLobby.TeamLobbyMember>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
