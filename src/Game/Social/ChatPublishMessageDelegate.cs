namespace Sixfold.Game.Social;

/// <param name="userId">The writer's backend id.</param>
/// <param name="nickName">As he calls himself: show it as it is.</param>
/// <param name="message">As he wrote it.</param>
public delegate void ChatPublishMessageDelegate(string userId, string nickName, string message);
