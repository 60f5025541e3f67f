namespace Sixfold.Game.Parties;

/// <summary>The lobby's screen, for services that have something to tell the player there.</summary>
internal interface ILobbyView
{
    /// <summary>
    /// The player would read a notice, which stays for some seconds only: the lobby is shown, nothing covers it, and he doesn't wait for a match
    /// undisturbed.
    /// </summary>
    bool CanReadNotices { get; }
}
