namespace Sixfold.Game.Social;

/// <param name="userId">The writer's backend id.</param>
/// <param name="nickName">The name as the writer typed it: show it as it is.</param>
/// <param name="message">As the writer typed it.</param>
public delegate void ChatPublishMessageDelegate(string userId, string nickName, string message);
