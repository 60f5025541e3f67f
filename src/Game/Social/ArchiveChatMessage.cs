namespace Sixfold.Game.Social;

/// <summary>A line of the chat that all players share.</summary>
/// <param name="sender_id">The writer's backend id.</param>
/// <param name="sender_name">The name as the writer typed it.</param>
/// <param name="message">As it travelled: an id of the writer's picture stands before the text.</param>
public sealed record ArchiveChatMessage(string sender_id, string sender_name, string message);
