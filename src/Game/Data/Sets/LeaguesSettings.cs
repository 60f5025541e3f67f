using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>The leagues by ascending score, the first from 0 on.</summary>
public sealed class LeaguesSettings : DataAsset
{
    /// <summary>The score from which on a player has a place in the standings of the leagues.</summary>
    public const int FirstStanding = 400;

    public LeagueInfo[] ligues = [];

    /// <summary>Share of the league score that a skipped day costs.</summary>
    public float daySkipFine = 10;

    public static LeaguesSettings Instance => DataSet.Load<LeaguesSettings>("Settings/DataSets/LeaguesData");

    public LeagueInfo[] GetLeagues => ligues;

    /// <summary>The highest league that a score reaches.</summary>
    public LeagueInfo GetLeague(int score) => Array.FindLast(ligues, league => league.ligueScore <= score) ?? ligues[0];

    /// <summary>The league after the one that a score reaches, or that one when it is the last; null below the first.</summary>
    public LeagueInfo? GetNextLeague(int score)
    {
        var reached = Array.FindLastIndex(ligues, league => league.ligueScore <= score);
        return reached < 0 ? null : ligues[Math.Min(reached + 1, ligues.Length - 1)];
    }

    /// <summary>Every league that a score reaches; null for a score of 0 or less.</summary>
    public LeagueInfo[]? GetLeagueInfosByLess(int score) =>
        score <= 0 ? null : Array.FindAll(ligues, league => league.ligueScore <= score);

    public sealed class LeagueInfo
    {
        /// <summary>Locale id.</summary>
        public string idsName = "";

        public Sprite? ligueImage;
        public int ligueScore;
        public Color backgroundGlowColor;
        public LigueBonus[] bonuses = [];

        public string GetIDName => idsName;

        public Sprite? GetImage => ligueImage;

        public int LigueScore => ligueScore;

        public Color backGroundColor => backgroundGlowColor;

        public LigueBonus[] GetLigueBonus => bonuses;

        /// <summary>Paid on top of each match's reward.</summary>
        public sealed class LigueBonus
        {
            public MoneyType moneyType;
            public int count;

            public MoneyType GetMoneyType => moneyType;

            public int GetCount => count;
        }
    }
}
