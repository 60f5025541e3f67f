namespace Sixfold.Game.Core;

/// <param name="error">True when the service refused or could not be reached.</param>
/// <param name="data">What it answered, as JSON.</param>
public delegate void ResultCallback(bool error, string data);

/// <summary>A web service that keeps one text for each account. Only for whoever builds on the game, which itself uses <c>PlayFabService</c>.</summary>
public interface ILoginService
{
    void Register(string username, string password, ResultCallback? callback);

    void GetData(string username, string password, ResultCallback? callback);

    void SaveData(string username, string password, string data, ResultCallback? callback);
}
