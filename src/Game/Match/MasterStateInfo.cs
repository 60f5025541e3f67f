using System.Text;
using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

public static partial class GameplayDebugService
{
    /// <summary>How the room's master sees the match. Values that the answer lacks are null.</summary>
    public record struct MasterStateInfo
    {
        /// <summary>Bytes that an answer takes at most.</summary>
        internal const int MostBytes = 16 * 1024;

        public int active_players_count;
        public int active_bots_count;
        public string[]? active_players;
        public string[]? active_bots;
        public PlayerGameInfo[]? players_info;
        public string[]? exceptions;

        /// <summary>
        /// Six values, without paths of the master's machine. If they are too long, the oldest errors are left out first.
        /// </summary>
        public readonly object?[] Serialize()
        {
            object?[] nothing = [];
            var room = MostBytes - SizeOf((object?[])[0, 0, nothing, nothing, nothing, nothing]);
            var players = Fit(active_players ?? []);
            var bots = Fit(active_bots ?? []);
            var infos = Fit((players_info ?? []).Select(static info => info.Serialize()));
            var errors = Fit((exceptions ?? []).Reverse().Select(PrivateWords.HidePaths));
            Array.Reverse(errors);
            return [active_players_count, active_bots_count, players, bots, infos, errors];

            object?[] Fit(IEnumerable<object?> items) => [.. items.TakeWhile(item => (room -= SizeOf(item)) >= 0)];
        }

        /// <summary>False when this is no answer. Values read before the fault stay.</summary>
        public bool Deserialize(object?[] data)
        {
            if (data is not [int players, int bots, _, _, object?[] infos, _])
                return false;
            (active_players_count, active_bots_count) = (players, bots);
            (active_players, active_bots, exceptions) = (ReadTexts(data[2]), ReadTexts(data[3]), ReadTexts(data[5]));
            var read = new List<PlayerGameInfo>();
            foreach (var entry in infos)
            {
                var info = new PlayerGameInfo();
                if (entry is not object?[] record || !info.Deserialize(record))
                    return false;
                read.Add(info);
            }
            players_info = [.. read];
            return true;
        }

        private static string[]? ReadTexts(object? value) =>
            value is object?[] list && Array.TrueForAll(list, static item => item is string) ? [.. list.Cast<string>()] : null;

        /// <summary>An upper bound of the bytes that the value takes on the way.</summary>
        private static int SizeOf(object? value) => value switch
        {
            string text => 4 + Encoding.UTF8.GetByteCount(text),
            object?[] list => 4 + list.Sum(SizeOf),
            _ => 5,
        };
    }
}
