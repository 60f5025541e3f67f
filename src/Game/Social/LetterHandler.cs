namespace Sixfold.Game.Social;

/// <summary>Takes a private message.</summary>
/// <param name="from">The sender, whom the server vouches for. All else may be anything.</param>
/// <param name="claimed">The name that he gives himself: see <see cref="IChatService.AllowName"/> and <see cref="IChatService.Introduce"/>.</param>
/// <param name="avatar">Id of his picture; -1 for a kind that doesn't tell it.</param>
/// <param name="fields">The kind's own values, in the order in which they were written.</param>
public delegate void LetterHandler(string from, string claimed, int avatar, ChatMessageReader fields);
