using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Plays music in layers that fade into each other.</summary>
public interface IMusicService : IService;
