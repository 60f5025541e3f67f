using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Reminders that the device shows by itself.</summary>
public interface ILocalNotificationService : IService;
