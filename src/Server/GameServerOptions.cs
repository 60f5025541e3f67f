using Sixfold.Online;
using Sixfold.Online.Chat;
using Sixfold.Online.Rooms;

namespace Sixfold.Server;

public sealed record GameServerOptions
{
    /// <summary>Holds the store, the server's keys and its certificate. Made when it isn't there.</summary>
    public required string DataFolder { get; init; }

    /// <summary>UDP, for rooms, chat and voice. 0 takes any free one.</summary>
    public int Port { get; init; } = ServerAddress.DefaultPort;

    /// <summary>
    /// TCP, for the player backend. Null for the same number as <see cref="Port"/>, where games look for it. Only tests use another.
    /// </summary>
    public int? BackendPort { get; init; }

    /// <summary>Listen on the whole network instead of this machine only.</summary>
    public bool IsOpenToOthers { get; init; }

    /// <summary>What players see and friends tell each other. Not blank, short and without ':'.</summary>
    public string Region { get; init; } = "local";

    /// <summary>A certificate with its private key, PFX. Null makes the server create its own, which clients remember.</summary>
    public string? CertificateFile { get; init; }

    public string? CertificatePassword { get; init; }

    public int MaxPlayers { get; init; } = 2000;

    /// <summary>
    /// Rules of the game that the server enforces: who may start a match or open a party's room, and that players can't pretend to be
    /// others.
    /// </summary>
    public RoomRules RoomRules { get; init; } = new()
    {
        // Nobody has more grenades in the air: they burst sooner than the hand throws the next ones.
        MemberObjects = new Dictionary<string, int> { ["Characters/Match/Player"] = 1, ["Items/Thrown/Grenade"] = 8 },
        MasterEvents = [100, 101],
        Match = new MatchRules
        {
            StateProperty = "C7",
            States = [0, 4, 1, 2],
            StartProperty = "C6",
            ClosedProperty = "C2",
            TokenProperty = "C3",
            FixedProperties = ["C0", "C1", "C3"],
            OtherProperties = ["C2", "C4", "C5", "TP", "PF"],
            // A little less than the two minutes that the games count, whose clocks may differ.
            Length = TimeSpan.FromSeconds(115),
            OpenTime = TimeSpan.FromSeconds(30),
            Delay = TimeSpan.FromSeconds(8),
        },
        DevelopersVersion = " developer",
        UserIdProperty = "PLFB",
        TeamProperty = "TM",
    };

    /// <summary>How many chat lines a player may say at once; after that only one every few seconds.</summary>
    public double LinesAtOnce { get; init; } = ChatHub.LinesAtOnce;

    /// <summary>
    /// All players seem to have one address, as behind a proxy or in a container. What is limited for an address is then limited for each
    /// connection, except what would stay: new accounts, and the growth of the store.
    /// </summary>
    public bool IsAddressShared { get; init; }

    /// <summary>Bytes a second that the server sends because of the players at one address. Only tests use another.</summary>
    public double BytesForAddress { get; init; } = AddressShare.Usual;

    /// <summary>Receives one line for each thing worth knowing. No secrets, no texts of players.</summary>
    public Action<string> Log { get; init; } = _ => { };
}
