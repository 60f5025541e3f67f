using Sixfold.Online.Backend;

namespace Sixfold.Game.Players;

// Statistics, the leaderboards made of them, and the newest version.
public sealed partial class PlayFabService
{
    private const int _maxStatisticResult = 50;
    private const string VersionsKey = "AppVersions";
    private const string ServerVersionKey = "ServerVersion";

    public string? RemoteAppVersion { get; private set; }

    public bool IsServerOlder { get; private set; }

    public void IsNewVersionAvaliable(Action<bool> callback)
    {
        if (!Backend.IsLoggedIn)
        {
            callback(false);
            return;
        }

        Client.GetTitleData(answer =>
        {
            var title = ValueOrLog(answer);
            IsServerOlder = title is not null && IsOlder(title.GetValueOrDefault(ServerVersionKey));
            callback(title is not null && IsNewer(title.GetValueOrDefault(VersionsKey)));
        });
    }

    public void SetLocalPlayerStatistic(string statisticName, int value)
    {
        if (!Backend.IsLoggedIn)
            return;

        Client.UpdateStatistic(statisticName, value, answer =>
        {
            if (answer.IsSuccess)
                Log("The statistic {0} is {1}.", statisticName, value);
            else
                Log("The statistic {0} could not be set: {1}", statisticName, answer.Error);
        });
    }

    public void GetStatistic(string statisticName, Action<IReadOnlyList<LeaderboardRow>?> callback, int maxResult = 0, int startPosition = 0)
    {
        if (Backend.IsLoggedIn)
            Client.GetLeaderboard(statisticName, startPosition, CountOf(maxResult), friendsOnly: false, answer => callback(answer.Value));
        else
            callback(null);
    }

    public void GetFriendsStatistic(string statisticName, Action<IReadOnlyList<LeaderboardRow>?> callback, int maxResult = 0)
    {
        if (Backend.IsLoggedIn)
            Client.GetLeaderboard(statisticName, 0, CountOf(maxResult), friendsOnly: true, answer => callback(answer.Value));
        else
            callback(null);
    }

    public void GetLeaguePlayerStatistic(string statisticName, Action<IReadOnlyList<LeaderboardRow>?> callback) =>
        GetAroundPlayer(statisticName, _maxStatisticResult, friendsOnly: false, callback);

    public void GetLocalPlayerStatistic(string statisticName, Action<LeaderboardRow?> callback) =>
        GetAroundPlayer(statisticName, 1, friendsOnly: false, rows => callback(rows?.FirstOrDefault()));

    public void GetFriendLocalPlayerStatistic(string statisticName, Action<LeaderboardRow?> callback) =>
        GetAroundPlayer(statisticName, 1, friendsOnly: true, rows => callback(rows?.FirstOrDefault()));

    private static int CountOf(int maxResult) => maxResult == 0 ? _maxStatisticResult : maxResult;

    private void GetAroundPlayer(string statisticName, int count, bool friendsOnly, Action<IReadOnlyList<LeaderboardRow>?> callback)
    {
        if (Backend.IsLoggedIn && TryGetPlayFabId(out _))
            Client.GetLeaderboardAroundPlayer(statisticName, count, friendsOnly, answer => callback(answer.Value));
        else
            callback(null);
    }

    /// <param name="server">Null from the oldest ones.</param>
    private bool IsOlder(string? server) =>
        Version.TryParse(applicationSettings.appVersion, out var installed) && (!Version.TryParse(server, out var version) || version < installed);

    /// <param name="versions">Divided by ';', the newest last.</param>
    private bool IsNewer(string? versions)
    {
        Log("Current App Version: {0}", applicationSettings.appVersion);
        if (string.IsNullOrEmpty(versions))
        {
            LogError("RemoteAppVersion is null or empty!");
            return false;
        }

        RemoteAppVersion = versions.Split(';').LastOrDefault(version => version.Length > 0)?.Trim();
        Log("Remote App Version: {0}", RemoteAppVersion);
        if (Version.TryParse(applicationSettings.appVersion, out var installed) && Version.TryParse(RemoteAppVersion, out var newest))
            return installed < newest;

        LogError("Version parse problem!");
        return false;
    }
}
