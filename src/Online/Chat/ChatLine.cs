namespace Sixfold.Online.Chat;

/// <param name="Id">Rises within a channel, also across restarts of the server.</param>
internal sealed record ChatLine(long Id, string Sender, string Text);
