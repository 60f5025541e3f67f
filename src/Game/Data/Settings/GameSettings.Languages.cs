using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>Which languages there are, and which one the player reads.</summary>
public sealed partial class GameSettings
{
    /// <summary>In the order in which the settings list them. The texts of each are <c>Localization/text_CODE.json</c>.</summary>
    public static IReadOnlyList<(string Name, string Code)> AllLanguages { get; } =
    [
        ("English", "EN"),
        ("Russian", "RU"),
        ("German", "DE"),
        ("Spanish", "ES"),
        ("French", "FR"),
        ("Spanish(LATAM)", "ES(LATAM)"),
        ("Portuguese", "PT"),
        ("Portuguese(BR)", "PT(BR)"),
        ("Turkish", "TR"),
        ("Thai", "TH"),
        ("Korean", "KO"),
        ("Japanese", "JA"),
    ];

    /// <summary>Codes of those that players may choose; all when there are none.</summary>
    [Authored] private List<string> availableLanguages = [];

    [Authored] private Languages language = Languages.System;

    /// <summary>The English name of what the player chose; before that, of a language that he reads according to his system.</summary>
    public string Language
    {
        get => PlayerPrefsData.GetString("Language", language == Languages.System ? LanguageFor(HostSystem.Current.ReadLanguages()) : language.ToString());
        set => PlayerPrefsData.Set("Language", value);
    }

    /// <param name="code">Compared exactly: "EN", not "en".</param>
    public bool IsLanguageAvailable(string code) =>
        availableLanguages.Count > 0 ? availableLanguages.Contains(code) : AllLanguages.Any(known => known.Code == code);

    /// <param name="tags">The languages that somebody reads, the dearest first, such as "de", "pt-BR" or "es-419".</param>
    internal static string LanguageFor(IEnumerable<string> tags) =>
        tags.Select(static tag => AllLanguages.FirstOrDefault(known => known.Code == CodeOf(tag)).Name).FirstOrDefault(static name => name is not null) ?? "English";

    private static string CodeOf(string tag) => tag.Split('-')[0] switch
    {
        "es" when tag is not ("es" or "es-ES") => "ES(LATAM)",
        "pt" when tag == "pt-BR" => "PT(BR)",
        var language => language.ToUpperInvariant(),
    };
}
