using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Social;

/// <summary>
/// What others sent and the player hasn't been shown yet. The server forgets it once it is here, so it is kept also when the program ends before.
/// </summary>
internal sealed class UnreadNotices
{
    /// <summary>More he won't read; the oldest go.</summary>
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

    /// <summary>Keeps what the player will be told, once: neither the sender's words nor what he says again.</summary>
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
