using Sixfold.Game.Core;

namespace Sixfold.Game.Services;

/// <summary>Shows advertisements for rewards.</summary>
public interface IAdvertisementService : IService;
