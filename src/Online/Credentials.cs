namespace Sixfold.Online;

/// <summary>
/// The player who connects: the backend's player id and the real-time token that the backend gave for it. The token itself never travels to
/// rooms, chat or voice; a connection only proves that it has it.
/// </summary>
public sealed record Credentials(string UserId, string Token)
{
    /// <summary>Keeps the token out of logs.</summary>
    public override string ToString() => UserId;
}
