using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>Small values kept between starts.</summary>
public interface IPlayerPrefsService : IService;
