using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>Screen resolution and picture quality.</summary>
public interface IQualityService : IService;
