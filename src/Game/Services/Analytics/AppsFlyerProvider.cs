using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>
/// Tells nobody anything: for a publisher who counts where players come from.
/// Only for whoever builds on the game, which itself uses <c>AmplitudeProvider</c>.
/// </summary>
public sealed class AppsFlyerProvider : DIBehaviour, IAnalyticsProvider;
