using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Texts in the player's language.</summary>
public interface ILocaleService : IService
{
    /// <summary>The English text where the player's language has none; empty when neither has one.</summary>
    string GetString(string localeId);
}
