using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Texts in the player's language.</summary>
public interface ILocaleService : IService;
