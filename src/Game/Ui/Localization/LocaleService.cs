using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <inheritdoc cref="ILocaleService"/>
[InjectionAlias(typeof(ILocaleService))]
public sealed partial class LocaleService : Service, ILocaleService
{
    public const string DefaultLanguage = "English";

    private static readonly PerWorld<LocaleService?> current = new();

    // In the order in which ids were first added, which families of numbered texts rely on.
    private OrderedDictionary<string, LocaleData> _locales = [];
    private OrderedDictionary<string, LocaleData> _defaultLocales = [];

    /// <summary>For code that isn't injected; null before the service runs.</summary>
    public static LocaleService? Current => current.Value;

    public OrderedDictionary<string, string> SupportedLanguages { get; set; } = [];

    public string CurrentLanguage { get; set; } = DefaultLanguage;

    public List<Pair<Label, Func<string>>> LocalizedFieldAction { get; set; } = [];

    private InputModule Keyboard => World.Module<InputModule>();

    public override void Run()
    {
        base.Run();
        current.Value = this;
        (_locales, _defaultLocales, LocalizedFieldAction) = ([], [], []);
        SupportedLanguages = new(GameSettings.AllLanguages.Select(static language => KeyValuePair.Create(language.Name, language.Code)));
        foreach (var locale in Read("EN") ?? [])
            _defaultLocales[locale.LocaleId] = locale;
        Log("Default Language changed: English");
        SetLanguage(GameSettings.Instance.Language);
        Keyboard.LettersChanged += OnLettersChanged;
        Log("<color=yellow>LocaleService Run</color>");
    }

    public string? GetLanguageCode(string language) => SupportedLanguages.GetValueOrDefault(language);

    public void AddLocalizedFieldAction(Label textField, Func<string> getText)
    {
        ForgetGoneFields();
        LocalizedFieldAction.Add(new Pair<Label, Func<string>>(textField, getText));
        textField.Text = getText();
    }

    public string GetString(string localeId)
    {
        var text = _locales.TryGetValue(localeId, out var locale) ? locale.Text : "";
        return NameKeys(string.IsNullOrWhiteSpace(text) && _defaultLocales.TryGetValue(localeId, out var english) ? english.Text : text);
    }

    public string Format(string localeId, params ReadOnlySpan<object?> values) =>
        string.Format(CultureInfo.InvariantCulture, GetString(localeId), values);

    public string[] GetStrings(string prefix) =>
        [.. _locales.Values.Where(locale => locale.LocaleId.StartsWith(prefix, StringComparison.Ordinal)).Select(locale => NameKeys(locale.Text))];

    public Sprite? GetSprite(string localeId) =>
        World.Content.Load<Sprite>($"Localization/Images/{localeId}/{GetLanguageCode(CurrentLanguage)}")
        ?? World.Content.Load<Sprite>($"Localization/Images/{localeId}/EN");

    public string[] GetStringArray(string localeId, char delimiter) => GetString(localeId).Split(delimiter);

    public (string Language, string Code) SetLanguage(string language, Action? callback = null)
    {
        // The caller stores the new language afterwards, so the setting still has the old one here.
        var isChange = GameSettings.Instance.Language != language;
        var code = GetLanguageCode(language);
        CurrentLanguage = code is null ? DefaultLanguage : language;
        code ??= "EN";
        Label.KeepsDots = code == "TR";
        // Without a readable file the player gets English, not a mix with the language before.
        foreach (var locale in Read(code) ?? [.. _defaultLocales.Values])
            SetLocale(locale);
        Log("Language changed: {0}, result: {1}", language, CurrentLanguage);
        if (isChange)
            Dispatch(NotificationType.LanguageChanged);
        RunLocalizedFieldAction();
        callback?.Invoke();
        return (CurrentLanguage, code);
    }

    public void SetLocale(LocaleData locale) => _locales[locale.LocaleId] = locale;

    public void SetString(string localeId, string text) => SetLocale(new LocaleData(localeId, text));

    public string GetItemName(ItemRecord item) => GetItemText("ids_arsenal_item_", item, item.name);

    public string GetItemDescription(ItemRecord item) => GetItemText("ids_arsenal_item_info_", item, item.description);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Keyboard.LettersChanged -= OnLettersChanged;
        if (Current == this)
            current.Value = null;
    }

    /// <summary>
    /// The levels of a weapon or armour piece share the texts of its first one, unless they have their own. A paint for all guns has its
    /// text once, by its name.
    /// </summary>
    private string GetItemText(string family, ItemRecord item, string otherwise)
    {
        var text = GetString($"{family}{item.id}");
        if (string.IsNullOrWhiteSpace(text))
        {
            var first = item.Weapon?.idItem ?? item.Armor?.idItem;
            text = item.ItemType == DBItemType.WeaponSkin ? GetString($"{family}{item.name}")
                : first is null || first == item.id ? ""
                : GetString($"{family}{first}");
        }

        return string.IsNullOrWhiteSpace(text) ? otherwise : text;
    }

    /// <summary>"[W]" becomes what the player's keyboard prints there.</summary>
    private string NameKeys(string text) =>
        text.Contains('[') ? KeyMark().Replace(text, mark => Keyboard.LetterOf((Key)mark.Value[1]).ToString()) : text;

    [GeneratedRegex(@"\[[A-Z]\]")]
    private static partial Regex KeyMark();

    /// <summary>Texts that name keys are asked for anew, as all are with another language.</summary>
    private void OnLettersChanged()
    {
        Dispatch(NotificationType.LanguageChanged);
        RunLocalizedFieldAction();
    }

    private void ForgetGoneFields() => LocalizedFieldAction.RemoveAll(pair => !pair.First.Exists());

    private void RunLocalizedFieldAction()
    {
        ForgetGoneFields();
        foreach (var pair in LocalizedFieldAction.ToArray())
            pair.First.Text = pair.Second();
    }

    /// <summary>Null when there is no such file or it can't be read; the log names it.</summary>
    private List<LocaleData>? Read(string code)
    {
        var path = $"Localization/text_{code}";
        try
        {
            if (World.Content.Load<TextAsset>(path) is not { } file)
            {
                LogError("There is no {0}", path);
                return null;
            }
            using var json = JsonDocument.Parse(file.Text);
            var found = new List<LocaleData>(json.RootElement.GetArrayLength());
            foreach (var element in json.RootElement.EnumerateArray())
                found.Add(new LocaleData(
                    element.GetProperty("id").GetString() ?? throw new JsonException("A text has no id."),
                    element.TryGetProperty("text", out var text) ? text.GetString() ?? " " : " "));
            return found;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or KeyNotFoundException)
        {
            LogError("{0} can't be read: {1}", path, error.Message);
            return null;
        }
    }
}
