using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Messages to players who are away.</summary>
public interface IPushNotificationsService : IService;
