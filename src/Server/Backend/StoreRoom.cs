using System.Net;
using Sixfold.Online.Backend;

namespace Sixfold.Server.Backend;

/// <summary>Limits how much each player and each address may add to the store, so that nobody fills the disk for all others.</summary>
internal sealed class StoreRoom(BackendStore store)
{
    /// <summary>
    /// Bytes that every player may store, even if the address has used up its room: several copies of a complete profile.
    /// </summary>
    private const int RoomOfPlayer = 256 * 1024;

    /// <summary>Bytes that one address may add at once beyond that, and again in the course of a day.</summary>
    private const double RoomOfAddress = 64 * 1024 * 1024;

    /// <summary>Bytes of the disk kept for players who have an account already: with less free, no new player is accepted.</summary>
    private const long Reserve = 256 * 1024 * 1024;

    /// <summary>The share of what is free that one address may take.</summary>
    private const double ShareOfFree = 0.1;

    private readonly AddressMeter additions = new(RoomOfAddress / TimeSpan.SecondsPerDay, RoomOfAddress);

    /// <exception cref="BackendException">The disk is too full for a new player.</exception>
    public void Welcome()
    {
        var free = store.Free;
        if (free >= Reserve)
            return;

        store.ReportShortage($"A new player was turned away: the disk has {free >> 20} MB left, and new ones are let in from {Reserve >> 20} MB on. Make room on it.");
        throw new BackendException(BackendErrorCode.StorageFull, "The server has no room for new players.");
    }

    /// <summary>Counts what a step has added. Call it within that step, so that a refusal undoes it.</summary>
    /// <param name="player">Null for a client without a session. What that one can add is limited by <see cref="Welcome"/>.</param>
    /// <param name="size">Bytes.</param>
    /// <exception cref="BackendException">The player and the address have used up their room.</exception>
    public void Pay(IPAddress client, string? player, long size)
    {
        // The less of the disk is free, the more each byte counts.
        var scarcity = Math.Max(1, RoomOfAddress / Math.Max(1, store.Free * ShareOfFree));
        if (!additions.Take(client, size * scarcity) && player is not null && SizeOf(player) > RoomOfPlayer)
            throw new BackendException(BackendErrorCode.StorageFull, "Too much comes from this address. Try again later.");
    }

    private int SizeOf(string player) => store.Number("""
        SELECT (SELECT IFNULL(SUM(LENGTH(CAST(value AS BLOB))), 0) FROM userData WHERE player = $0)
            + (SELECT IFNULL(SUM(LENGTH(CAST(message AS BLOB)) + LENGTH(CAST(data AS BLOB))), 0) FROM pushes WHERE sender = $0)
        """, player);
}
