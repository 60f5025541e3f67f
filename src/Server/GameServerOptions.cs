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

    /// <summary>TCP, for the player backend. Null: the same number, which is where games look for it. Another one is for tests only.</summary>
    public int? BackendPort { get; init; }

    /// <summary>Listen on the whole network instead of this machine only.</summary>
    public bool IsOpenToOthers { get; init; }

    /// <summary>What players see and friends tell each other. Not blank, short and without ':'.</summary>
    public string Region { get; init; } = "local";

    /// <summary>A certificate with its private key, PFX. Null: the server makes its own, and clients remember it.</summary>
    public string? CertificateFile { get; init; }

    public string? CertificatePassword { get; init; }

    public int MaxPlayers { get; init; } = 2000;

    /// <summary>What the match rules leave to the server: who may start a match, open a party's room, or say who he is.</summary>
    public RoomRules RoomRules { get; init; } = new() { MemberProperties = ["C2"], MasterEvents = [100, 101], UserIdProperty = "PLFB", TeamProperty = "TM" };

    /// <summary>What one player may say in the chat in one go, before he has the pace of a person.</summary>
    public double LinesAtOnce { get; init; } = ChatHub.LinesAtOnce;

    /// <summary>
    /// Bytes a second that the server sends because of the players at one address. More of them are needed where many seem to have the same:
    /// behind a proxy, or in a container.
    /// </summary>
    public double BytesForAddress { get; init; } = AddressShare.Usual;

    /// <summary>Receives one line for each thing worth knowing. No secrets, no texts of players.</summary>
    public Action<string> Log { get; init; } = _ => { };
}
