namespace Sixfold.Game.Services;

/// <summary>
/// The outside services that the game calls on. Each request is answered exactly once, in a later frame. The program may
/// put others in their place before the app starts.
/// </summary>
public static class Platform
{
    public static ISignIn SignIn { get; set; } = new LocalSignIn();

    public static IStorePlatform Store { get; set; } = new LocalStore();
}
