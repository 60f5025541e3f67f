using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Texts and pictures in the player's language.</summary>
public interface ILocaleService : IService
{
    /// <summary>Names with their codes, in the order in which the settings list them.</summary>
    OrderedDictionary<string, string> SupportedLanguages { get; set; }

    /// <summary>A name of <see cref="SupportedLanguages"/>.</summary>
    string CurrentLanguage { get; set; }

    /// <summary>Labels that get their text anew after each change of language.</summary>
    List<Pair<Label, Func<string>>> LocalizedFieldAction { get; set; }

    /// <summary>Null for a name that isn't supported.</summary>
    string? GetLanguageCode(string language);

    /// <summary>Sets the label's text now and after each change of language.</summary>
    void AddLocalizedFieldAction(Label textField, Func<string> getText);

    /// <summary>The English text where the player's language has none; empty when neither has one.</summary>
    string GetString(string localeId);

    /// <summary>The same text with the values in its places {0}, {1} and so on.</summary>
    string Format(string localeId, params ReadOnlySpan<object?> values);

    /// <summary>All texts of the player's language whose ids begin so.</summary>
    string[] GetStrings(string prefix);

    /// <summary>The English picture where the player's language has none; null when neither has one.</summary>
    Sprite? GetSprite(string localeId);

    string[] GetStringArray(string localeId, char delimiter);

    /// <summary>Loads a language; an unknown name gives English. Tell <see cref="GameSettings.Language"/> afterwards.</summary>
    (string Language, string Code) SetLanguage(string language, Action? callback = null);

    void SetLocale(LocaleData locale);

    void SetString(string localeId, string text);

    /// <summary>What the player reads for an item of the catalogue.</summary>
    string GetItemName(ItemRecord item);

    /// <summary>A sentence on what the item does best; empty for money and charges.</summary>
    string GetItemDescription(ItemRecord item);
}
