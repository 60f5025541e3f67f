namespace Sixfold.Online;

public static class DisconnectCauseExtensions
{
    /// <summary>The connection never opened, as opposed to one that was open and ended.</summary>
    public static bool IsFailureToOpen(this DisconnectCause cause) =>
        cause is DisconnectCause.Unreachable or DisconnectCause.Refused or DisconnectCause.BadCredentials or DisconnectCause.ServerFull;
}
