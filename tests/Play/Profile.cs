using System.Globalization;

namespace Sixfold.Play;

/// <summary>The numbers of a stored profile that matches change.</summary>
internal sealed record Profile(int Cash, int Rating, int Kills, int Deaths, int Matches, int Wins, int Losses)
{
    /// <summary>As it was when the player was last in the lobby.</summary>
    public static Profile Of(Player player)
    {
        return new Profile(Read("softCurrency"), Read("playerRating"), Read("totalKillsCount"), Read("totalDeathsCount"),
            Read("totalGamePlayCount"), Read("totalWinsCount"), Read("totalLooseCount"));

        int Read(string field) => player.Stored(field) is { Length: > 0 } text ? int.Parse(text, CultureInfo.InvariantCulture) : 0;
    }
}
