using Sixfold.Game.Data;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Services;

/// <summary>
/// What others sent and the player hasn't been shown yet. The server forgets it once it is here, so it is kept also when the program ends before.
/// </summary>
internal sealed class UnreadNotices
{
    /// <summary>More he won't read; the oldest go.</summary>
    private const int MostKept = 100;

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

    public void Add(PushMessage message)
    {
        Waiting.Add(message);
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
