using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Economy;

/// <summary>One of the lists in the standings, with the player's own row below it.</summary>
/// <param name="type">The board in which the places of the last time are remembered.</param>
/// <param name="content">Holds the rows.</param>
/// <param name="ownRow">Stays in sight.</param>
/// <param name="showSign">Shows on a row what the value has earned.</param>
internal sealed class StandingsList(LeaderboardType type, Transform content, PlayerStatisticItem ownRow, Action<PlayerStatisticItem, int> showSign)
{
    /// <summary>Null until they have come. They are asked for once while the standings are open.</summary>
    public IReadOnlyList<LeaderboardRow>? Entries { get; private set; }

    public void Take(IReadOnlyList<LeaderboardRow> entries)
    {
        Entries = entries;
        UserDBManager.userPlayersRaiting.ApplyRatings(entries, type);
    }

    public void Clear()
    {
        content.DestroyChildren();
        ownRow.Owner.SetActive(false);
    }

    /// <param name="position">From 1; 0 when it isn't known.</param>
    /// <param name="value">What the list is ordered by.</param>
    public void ShowOwn(IPlayerDataService player, string? ownId, int position, int value)
    {
        ownRow.Owner.SetActive(true);
        Fill(ownRow, position, isOwn: true, player.PlayerName, player.PlayerAvatarID, value, FindDelta(ownId));
    }

    /// <summary>Adds a row each frame.</summary>
    public IEnumerator ShowRows(PlayerStatisticItem template, IPlayerDataService player, string? ownId, Action<PlayerStatisticItem> infoClicked)
    {
        foreach (var entry in Entries!)
        {
            var isOwn = entry.PlayerId == ownId;
            var row = template.Owner.Copy(content).Get<PlayerStatisticItem>()!;
            row.UserID = entry.PlayerId;
            row.InfoClicked += infoClicked;
            if (isOwn && row.infoGroup is { } info)
                (info.Alpha, info.Interactable) = (0, false);
            Fill(row, entry.Position + 1, isOwn, isOwn ? player.PlayerName : NameOf(entry), isOwn ? player.PlayerAvatarID : AvatarsData.IdOf(entry.AvatarUrl), entry.Value, FindDelta(entry.PlayerId));
            if (isOwn)
                ShowOwn(player, ownId, entry.Position + 1, entry.Value);
            yield return null;
        }
    }

    private static string NameOf(LeaderboardRow entry) => string.IsNullOrEmpty(entry.DisplayName)
        ? string.Create(CultureInfo.InvariantCulture, $"Player_{URandom.visual.Range(100, 1000)}")
        : entry.DisplayName;

    private int FindDelta(string? id) => UserDBManager.userPlayersRaiting.Find(id, type)?.deltaPosition ?? 0;

    private void Fill(PlayerStatisticItem row, int position, bool isOwn, string name, int avatar, int value, int delta)
    {
        row.SetPosition(position, isOwn);
        row.SetProgress(delta);
        row.SetAvatar(AvatarsData.Instance.GetAvatarById(avatar).icon, avatar);
        row.SetName(name);
        row.SetValue(value);
        showSign(row, value);
    }
}
