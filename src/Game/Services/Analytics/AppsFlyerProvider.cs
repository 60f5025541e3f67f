using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Tells nobody anything: for a publisher who counts where players come from.</summary>
public sealed class AppsFlyerProvider : DIBehaviour, IAnalyticsProvider;
