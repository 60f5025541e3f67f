using Sixfold.Game.Core;
using Sixfold.Game.Social;

namespace Sixfold.Game.Match;

/// <summary>Tell others the way into the match that the player is in, if they can join it.</summary>
internal static class MatchLetters
{
    extension(IChatService chat)
    {
        /// <summary>To a friend or member who has asked.</summary>
        public void SendGameInfo(string userId)
        {
            if (MatchRoom.OpenMatch is { } room)
                chat.SendPrivate(
                    ChatMessageType.FriendGameInfo, userId, (int)room.Mode!, room.Level, room.PlayerCount, room.MaxPlayers,
                    GameModeManager.CurrentGameMode is { IsResultTold: false } mode ? (int)mode.GameTimeLeft : 0, room.Name, Network.Client.Region);
        }
    }
}
