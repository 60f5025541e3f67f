using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Boot;

/// <summary>Sees to it that the player has a name, and that it is the one by which this server shows him to others.</summary>
internal sealed class BootName(IPlayFabService backend, IPlayerDataService player)
{
    private const int MostTries = 20;

    public bool IsSettled { get; private set; }

    /// <summary>The player's own name, which somebody else has here; null when he could keep it.</summary>
    private string? Taken { get; set; }

    /// <summary>What to tell the player, as rich text; null when he is called what he wants.</summary>
    public string? Describe(ILocaleService locale) => Taken is null
        ? null
        : locale.Format("ids_boot_name_taken", Label.Escape(Taken), Label.Escape(player.PlayerName));

    /// <param name="known">What the account is called here; null or blank when it has no name yet.</param>
    public IEnumerator Settle(string? known)
    {
        // As long as the player hasn't chosen between two profiles, the account's name is none of this one's.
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

        // He may have been renamed meanwhile.
        if (name != wanted && player.PlayerName == wanted)
            TakeOver(name);
        IsSettled = true;
    }

    /// <summary>A name that isn't the player's choice of today.</summary>
    private void TakeOver(string name)
    {
        player.PlayerName = name;
        UserDBManager.user.Current.isNameChosen = false;
        UserDBManager.user.Current.Save();
    }

    /// <summary>False when the known name was only lost with the profile, or changed on a server where somebody else had it.</summary>
    private static bool WasChosenSince(string wanted, string known) =>
        wanted.Length > 0 && (UserDBManager.user.Current.isNameChosen || !(wanted.StartsWith(known + "_", StringComparison.Ordinal) && int.TryParse(wanted.AsSpan(known.Length + 1), CultureInfo.InvariantCulture, out _)));

    private static string MakeName(string start, int below) => $"{start}_{URandom.core.Range(1, below)}";
}
