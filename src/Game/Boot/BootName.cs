using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Boot;

/// <summary>Makes sure that the player has a name, and that this server shows the same one to others.</summary>
internal sealed class BootName(IPlayFabService backend, IPlayerDataService player)
{
    private const int MostTries = 20;

    public bool IsSettled { get; private set; }

    /// <summary>The name that the player wanted, but another player has on this server; null when the player could keep it.</summary>
    private string? Taken { get; set; }

    /// <summary>What to tell the player, as rich text; null when the player has the name that was wanted.</summary>
    public string? Describe(ILocaleService locale) => Taken is null
        ? null
        : locale.Format("ids_boot_name_taken", Label.Escape(Taken), Label.Escape(player.PlayerName));

    /// <param name="known">The account's name on this server; null or blank when it has none yet.</param>
    public IEnumerator Settle(string? known)
    {
        // Until the player has chosen between two profiles, the account's name may belong to the other one.
        if (ProfileState.Current.Stage == ProfileStage.Asking)
        {
            IsSettled = true;
            yield break;
        }

        var wanted = player.PlayerName;
        if (!string.IsNullOrWhiteSpace(known) && (wanted == known || !WasChosenSince(wanted, known)))
        {
            if (wanted != known)
                TakeOver(known);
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

        // The player may have changed the name meanwhile.
        if (name != wanted && player.PlayerName == wanted)
            TakeOver(name);
        IsSettled = true;
    }

    /// <summary>Takes over a name that the player didn't choose now.</summary>
    private void TakeOver(string name)
    {
        player.PlayerName = name;
        UserDBManager.user.Current.isNameChosen = false;
        UserDBManager.user.Current.Save();
    }

    /// <summary>
    /// Whether the player has chosen the wanted name since the server learnt the known one. False when the known one was only lost with the
    /// profile, or when the wanted one was given on a server where another player had the known name.
    /// </summary>
    private static bool WasChosenSince(string wanted, string known) =>
        wanted.Length > 0 && (UserDBManager.user.Current.isNameChosen || !(wanted.StartsWith(known + "_", StringComparison.Ordinal) && int.TryParse(wanted.AsSpan(known.Length + 1), CultureInfo.InvariantCulture, out _)));

    private static string MakeName(string start, int below) => $"{start}_{URandom.core.Range(1, below)}";
}
