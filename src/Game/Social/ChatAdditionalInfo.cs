using Sixfold.Engine;

namespace Sixfold.Game.Social;

/// <summary>Somebody's line in the chat was clicked: what can be done about him is to show beside it.</summary>
public readonly record struct ChatAdditionalInfo(string user_id, string user_name, RectTransform message_transform);
