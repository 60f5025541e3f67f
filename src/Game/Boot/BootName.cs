using System.Collections;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Boot;

/// <summary>Sees to it that the player has a name, and that it is the one by which this server shows him to others.</summary>
internal sealed class BootName(IPlayFabService backend, IPlayerDataService player)
{
    private const int MostTries = 20;

    public bool IsSettled { get; private set; }

    /// <summary>The player's own name, which somebody else has here; null when he could keep it.</summary>
    public string? Taken { get; private set; }

    /// <param name="known">What the account is called here; null or blank when it has no name yet.</param>
    public IEnumerator Settle(string? known)
    {
        var wanted = player.PlayerName;
        if (!string.IsNullOrWhiteSpace(known))
        {
            // Lost with the profile, or changed on a server where somebody else had it.
            if (wanted != known)
                player.PlayerName = known;
            IsSettled = true;
            yield break;
        }

        var name = wanted.Length > 0 ? wanted : MakeName("Player", 10000);
        for (var tries = 1; tries <= MostTries; tries++)
        {
            var answer = new BackendAnswer<BackendError>();
            backend.SetPlayerName(name, answer.Take);
            yield return answer;
            if (answer.Value is not { Code: BackendErrorCode.NameNotAvailable or BackendErrorCode.InvalidRequest } error)
                break;

            if (wanted.Length > 0)
                Taken = wanted;
            name = MakeName(wanted.Length > 0 && error.Code == BackendErrorCode.NameNotAvailable ? wanted : "Player", tries < 5 ? 100 : 1_000_000);
        }

        if (name != wanted)
            player.PlayerName = name;
        IsSettled = true;
    }

    private static string MakeName(string start, int below) => $"{start}_{URandom.core.Range(1, below)}";
}
