using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Friends;

/// <summary>
/// What others sent and the player hasn't been shown yet. The server deletes a message once it has been delivered, so it is kept here in case the
/// program ends before the player has read it.
/// </summary>
internal sealed class UnreadNotices
{
    /// <summary>No player reads more than that; the oldest are dropped.</summary>
    private const int MostKept = 100;

    private static readonly Dictionary<string, string> NoHeaders = [];

    private List<PushMessage> waiting = [];
    private string? reader;

    /// <summary>Each account on this device has its own.</summary>
    private List<PushMessage> Waiting
    {
        get
        {
            if (reader != PlayFabService.OwnId)
            {
                reader = PlayFabService.OwnId;
                waiting = KeptList.Read<PushMessage>(Key);
            }
            return waiting;
        }
    }

    private string Key => "notices " + reader;

    public bool IsEmpty => Waiting.Count == 0;

    /// <summary>
    /// Keeps a message only if it becomes a notice, and only once when the sender repeats it. The sender's own words aren't kept.
    /// </summary>
    public void Add(PushMessage message)
    {
        if (TitledMessagePattern.Parse(message.Text) is not { title: AwayNotices.FriendRequest or AwayNotices.PartyInvitation or AwayNotices.GameInvitation } said)
            return;
        var text = (said with { body = "" }).ToString();
        if (Waiting.Exists(known => known.SenderId == message.SenderId && known.Text == text))
            return;
        waiting.Add(message with { Text = text, Data = NoHeaders });
        if (waiting.Count > MostKept)
            waiting.RemoveAt(0);
        KeptList.Write(Key, waiting);
    }

    /// <summary>The oldest one.</summary>
    public PushMessage Take()
    {
        var first = Waiting[0];
        waiting.RemoveAt(0);
        KeptList.Write(Key, waiting);
        return first;
    }
}
