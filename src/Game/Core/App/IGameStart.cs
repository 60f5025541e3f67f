namespace Sixfold.Game.Core;

/// <summary>What the app is made of. Lies beside it in its template, above all subsystems, as the core knows none of them.</summary>
public interface IGameStart
{
    /// <summary>Adds all groups of services to the app.</summary>
    void AddSubsystems();

    /// <summary>The settings of the first scene, to be injected under their own classes. Called once all groups are there.</summary>
    IReadOnlyList<ISettings> FindSettings();

    /// <summary>All services run: takes the player from here to the lobby.</summary>
    void Boot();
}
