using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>How large the 3D picture is drawn.</summary>
public interface IQualityService : IService
{
    ResolutionType CurrentResolutionType { get; }

    /// <summary>Share of the window's size.</summary>
    float CurrentResolutionPercent { get; }
}
