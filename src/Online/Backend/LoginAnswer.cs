namespace Sixfold.Online.Backend;

/// <param name="DisplayName">Null when the account has none yet.</param>
/// <param name="IsNew">This login made the account.</param>
public sealed record LoginAnswer(string PlayerId, string? DisplayName, bool IsNew);
