using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Tells the analytics providers what happens.</summary>
public interface IAnalyticsService : IService;
