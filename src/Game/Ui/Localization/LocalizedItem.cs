using System.Collections;
using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Fills its object's label with a text of the player's language, also when that changes.</summary>
public class LocalizedItem : DIBehaviour
{
    public string stringId = "";

    /// <summary>What to put around the text, such as "{0}:".</summary>
    public string format = "";

    /// <summary>For the placeholders of the text.</summary>
    public string[]? values;

    /// <summary>Texts that are to have one size with this one: that of the one that had to shrink most.</summary>
    public List<LocalizedItem>? linkedFontSizeItems;

    protected Label? textField;

    [Inject] protected ILocaleService? localeService = null;

    private Dictionary<LocalizedItem, float>? maxSizes;

    /// <summary>Reads the text anew, for code that changed <see cref="stringId"/> or <see cref="values"/>.</summary>
    public void ApplyLocalizedString()
    {
        if (string.IsNullOrEmpty(stringId))
            return;
        if (localeService is null)
            App.Inject(this);
        var text = localeService!.GetString(stringId);
        if (text.Length == 0)
            App.LogWarning("There are no words for {0}", stringId);
        SetString(text.Length == 0 ? "[localize this]" : text);
    }

    /// <summary>For code that filled linked texts by hand.</summary>
    public void UpdateLinkedSizeItems()
    {
        if (Owner.IsActiveInHierarchy)
            StartRoutine(CheckLinkedItems());
    }

    /// <summary>Every label has one. With a plain text it also stands where no services are, as in the gallery.</summary>
    protected override void OnCreate()
    {
        if (App.HasInstance || stringId.Length > 0)
            base.OnCreate();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        InitItem();
        Subscribe(NotificationType.LanguageChanged, OnLanguageChanged);
        ApplyLocalizedString();
    }

    protected override void OnEnable() => LinkSizes();

    protected override void OnFirstFrame() => LinkSizes();

    protected virtual void InitItem() => textField ??= Get<Label>();

    protected virtual void SetString(string text)
    {
        textField.Write(ApplyFormat(text));
        if (maxSizes is not null)
            UpdateLinkedSizeItems();
    }

    protected virtual IEnumerator CheckLinkedItems()
    {
        yield return null;
        if (linkedFontSizeItems is null || maxSizes is null)
            yield break;
        var smallest = float.MaxValue;
        foreach (var (item, maxSize) in maxSizes)
        {
            if (!item.textField.Exists())
                continue;
            item.textField.MaxSize = maxSize;
            smallest = Math.Min(smallest, item.textField.ShownSize);
        }
        foreach (var item in maxSizes.Keys)
            if (item.textField.Exists())
                item.textField.MaxSize = smallest;
    }

    protected string ApplyFormat(string text) =>
        string.IsNullOrEmpty(format) ? ApplyValues(text) : string.Format(CultureInfo.InvariantCulture, format, ApplyValues(text));

    protected string ApplyValues(string text) =>
        values is { Length: > 0 } ? string.Format(CultureInfo.InvariantCulture, text, values) : text;

    private void OnLanguageChanged(NotificationType type, NotificationParams? sent) => ApplyLocalizedString();

    private void LinkSizes()
    {
        if (linkedFontSizeItems is not { Count: > 0 } || !textField.Exists())
            return;
        // Built anew, what was shrunk before would count as configured.
        maxSizes ??= [];
        foreach (var item in linkedFontSizeItems.Prepend(this))
        {
            if (!item.Exists())
                continue;
            item.InitItem();
            if (item.textField.Exists())
                maxSizes.TryAdd(item, item.textField.MaxSize);
        }
        UpdateLinkedSizeItems();
    }
}
