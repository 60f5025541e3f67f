using System.Globalization;
using Sixfold.Game.Core;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Match;

/// <summary>What the room of a match and its players tell everybody. Only the master writes for the room: on others it does nothing.</summary>
public static class MatchRoom
{
    private static readonly int[] NoPoints = [0, 0];

    /// <summary>The match that the player is in, if others can be told the way there.</summary>
    public static Room? OpenMatch => GameModeManager.CurrentGameMode is TeamDeathmatchGameMode && Network.Client.CurrentRoom is { IsOpenMatch: true } room ? room : null;

    extension(Room room)
    {
        /// <summary>The scene that the match is played in. Null in a room that is no match's.</summary>
        public int? Level => room.Properties.GetValueOrDefault(RoomCodes.Level) as int?;

        /// <summary>Null in a room that is no match's.</summary>
        public GameModes? Mode => (GameModes?)(room.Properties.GetValueOrDefault(RoomCodes.Mode) as int?);

        /// <summary>Others can be sent here.</summary>
        public bool IsOpenMatch => !Network.Client.OfflineMode && room is { Mode: { } mode, Level: { } level } && IsOpenKind((int)mode, level);

        /// <summary>Random searches don't find the room.</summary>
        public bool IsClosed
        {
            get => room.Properties.GetValueOrDefault(RoomCodes.IsClosed) is 1;
            set => Write(RoomCodes.IsClosed, value ? 1 : 0);
        }

        /// <summary>Names the match, so that a player who dropped out finds it again.</summary>
        public string Token => room.Properties.GetValueOrDefault(RoomCodes.Token) as string ?? "";

        /// <summary>The <see cref="RoomRank"/> of the player who opened the room; 0 when it tells none.</summary>
        public int Rank => room.Properties.GetValueOrDefault(RoomCodes.Rank) as int? ?? 0;

        /// <summary>On the room's clock; 0 until the match has begun.</summary>
        public float StartTime
        {
            get => room.Properties.GetValueOrDefault(RoomCodes.StartTime) as float? ?? 0;
            set => Write(RoomCodes.StartTime, value);
        }

        public GameState State
        {
            get => (GameState)(room.Properties.GetValueOrDefault(RoomCodes.State) as int? ?? 0);
            set => Write(RoomCodes.State, (int)value);
        }

        /// <summary>Of team 0 and team 1. Set by a new array.</summary>
        public int[] TeamPoints
        {
            get => room.Properties.GetValueOrDefault(RoomCodes.Points) is int[] { Length: 2 } points ? points : NoPoints;
            set => Write(RoomCodes.Points, value);
        }

        /// <summary>The average <see cref="PlayerForm"/> of the people who were there as the match began.</summary>
        public int PeoplesForm
        {
            get => PlayerForm.Read(room.Properties.GetValueOrDefault(RoomCodes.Form));
            set => Write(RoomCodes.Form, value);
        }

        /// <summary>Tells the server the player's team, so that the player can talk with it.</summary>
        public void SetTeam(Player player, int team) => Write(string.Create(CultureInfo.InvariantCulture, $"{RoomCodes.Team}{player.ActorNumber}"), team);
    }

    extension(Player player)
    {
        /// <summary>-1 while the player has no team. Null before the player tells anything.</summary>
        public int? Team => player.Properties.GetValueOrDefault(RoomCodes.Team) as int?;

        public int Form => PlayerForm.Read(player.Properties.GetValueOrDefault(RoomCodes.Form));

        /// <summary>Null before the player tells anything.</summary>
        public string? PlayFabId => player.Properties.GetValueOrDefault(RoomCodes.PlayFabId) as string;

        public int Avatar => player.Properties.GetValueOrDefault(RoomCodes.Avatar) as int? ?? 0;

        /// <summary>Backend id of the friend whom the player follows into the match; null or blank for nobody.</summary>
        public string? Friend => player.Properties.GetValueOrDefault(RoomCodes.Friend) as string;
    }

    /// <summary>Nobody is sent into a fight of another kind, where he would be alone.</summary>
    public static bool IsOpenKind(int mode, int level) =>
        (GameModes)mode == GameModes.Deathmatch && level >= 0 && Enum.IsDefined((SceneIds.TeamdeathMatchLevels)level);

    private static void Write(string code, object value)
    {
        if (Network.Client.IsMasterClient)
            Network.Client.SetRoomProperties(new Dictionary<string, object?> { [code] = value });
    }
}
