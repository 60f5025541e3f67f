namespace Sixfold.Game.Core;

/// <summary>Puts the app together. It stands beside the app in its template, because the core knows none of the subsystems.</summary>
public interface IGameStart
{
    /// <summary>Adds all groups of services to the app.</summary>
    void AddSubsystems();

    /// <summary>The settings of the first scene, to be injected under their own classes. Called once all groups are there.</summary>
    IReadOnlyList<ISettings> FindSettings();

    /// <summary>Called once all services run: takes the player from there to the lobby.</summary>
    void Boot();
}
