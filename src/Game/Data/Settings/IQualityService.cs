using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>How large the 3D picture is drawn. Only for whoever builds on the game, which itself uses <c>GameSettings</c>.</summary>
public interface IQualityService : IService
{
    ResolutionType CurrentResolutionType { get; }

    /// <summary>Share of the window's size.</summary>
    float CurrentResolutionPercent { get; }
}
