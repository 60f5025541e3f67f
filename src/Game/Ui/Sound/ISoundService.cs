using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Plays the sounds of the interface.</summary>
public interface ISoundService : IService;
