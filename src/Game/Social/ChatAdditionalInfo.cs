using Sixfold.Engine;

namespace Sixfold.Game.Social;

/// <summary>A line in the chat was clicked: the buttons for its writer are to show beside it.</summary>
public readonly record struct ChatAdditionalInfo(string user_id, string user_name, RectTransform message_transform);
