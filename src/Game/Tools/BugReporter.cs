using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tools;

/// <summary>
/// The form by which a player reports a fault: the player's description, the newest lines of the log, the machine, and the screen as it was
/// before. The report becomes a file on the player's own machine. The form shows where it lies; the player can send it to somebody, or delete
/// it.
/// </summary>
public sealed class BugReporter : DeferredDrawBehaviour
{
    private const string Template = "BugReporter", Folder = "reports";

    private static readonly PerWorld<BugReporter?> current = new();

    /// <summary>What the player has written and not saved yet: it waits for the next time that he opens the form.</summary>
    private static readonly PerWorld<string?> draft = new();

    // Members hold JSON of their own, so as few signs as possible are written by their numbers.
    private static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public SceneObject? ButtonsContainer;
    public Button? CopyToClipboardButton;
    public Button? DeleteButton;
    public TextInput? DescriptionField;

    /// <summary>How much of the log goes along, in percent.</summary>
    public NumericStepper? NumericStepper;

    public Button? OpenInBrowserButton;
    public SceneObject? OptionsContainer;
    public Slider? ProgressBar;
    public Label? ResultMessageText;

    /// <summary>Shows the picture that would go along.</summary>
    public RawImage? ScreenshotPreview;

    public Toggle? ScreenshotToggle;
    public Toggle? StackTraceToggle;
    public Button? SubmitButton;

    private IReadOnlyList<LogEntry> _consoleEntries = [];
    private byte[]? picture;
    private Texture? preview;
    private string? _cachedScreenshotDataAsBase64String;
    private string? _cachedSystemInformationAsJson;
    private string _reportData = "";
    private string _reportUrl = "";

    public static bool IsOpened => current.Value is not null;

    /// <summary>Does nothing while one is open.</summary>
    public static void Show()
    {
        if (!IsOpened)
            FrontLayer.Show<ReportPanel>(Template);
    }

    public static void Hide() => current.Value?.Close();

    public void Close()
    {
        current.Value = null;
        Get<ReportPanel>()?.Leave();
    }

    public void CopyToClipboard()
    {
        StringUtil.CopyToClipboard(_reportUrl);
        ShowMessage($"{TellPlace()}\n{Words("ids_text_copied")}");
    }

    /// <summary>Where no program opens it, the player gets its place for another one.</summary>
    public void OpenInBrowser() => Links.Open(_reportUrl, () =>
    {
        if (this.Exists())
            CopyToClipboard();
    });

    /// <summary>As if there had never been a report.</summary>
    public void Delete()
    {
        try
        {
            SafeFile.Delete(_reportUrl);
            Close();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            ShowMessage(Label.Escape(error.Message));
        }
    }

    public void Submit()
    {
        World.Module<PointerModule>().Focus(null);
        ProgressBar?.Value = 0;
        ClearErrorMessage();
        SetLoadingSpinnerVisible(true);
        SetFormEnabled(false);
        OptionsContainer.SafeSetActive(false);
        StartRoutine(SubmitCo());
    }

    protected override void OnCreate() => current.Value = this;

    protected override void _Start()
    {
        var console = World.Find<DebugConsole>();
        _consoleEntries = [.. (console?.Entries ?? []).Select(static entry => entry with { Text = PrivateWords.Hide(entry.Text), Stack = entry.Stack is null ? null : PrivateWords.Hide(entry.Stack) })];
        picture = console?.TakePicture();
        ClearErrorMessage();
        ScreenshotToggle?.SetWithoutEvent(picture is not null);
        ScreenshotToggle?.Owner.SetActive(picture is not null);
        StackTraceToggle?.SetWithoutEvent(false);
        preview = picture is null ? null : Texture.FromEncoded(picture);
        ShowPreview();
        SetSubmitButtonVisible(true);
        SetLoadingSpinnerVisible(false);
        if (DescriptionField is not { } field)
            return;
        field.Text = draft.Value ?? "";
        field.Select(field.Text.Length, field.Text.Length);
        field.OnChange.Add(static text => draft.Value = text);
        field.StartEditing();
    }

    protected override void _Draw()
    {
        if (_reportUrl.Length > 0)
            return;
        _reportData = CreateReportData();
        ShowMessage(string.Format(CultureInfo.InvariantCulture, Words("ids_report_size"), StringUtil.BytesToShortString(_reportData.Length)));
    }

    protected override void _OnDestroy()
    {
        preview.Destroy();
        if (current.Value == this)
            current.Value = null;
    }

    /// <summary>Element by element: kind, text, stack, and one that stays empty.</summary>
    internal static JsonArray CreateConsoleDump(IReadOnlyList<LogEntry> entries, int percent, bool includeStackTrace)
    {
        var dump = new JsonArray();
        var first = Math.Max(0, Math.Min(entries.Count - 1, (int)((1 - percent * 0.01) * entries.Count)));
        for (var i = first; i < entries.Count; i++)
        {
            var entry = entries[i];
            var kind = entry.Level switch
            {
                LogLevel.Error => entry.Stack is null ? "Error" : "Exception",
                LogLevel.Warning => "Warning",
                _ => "Log",
            };
            dump.Add(new JsonArray(kind, entry.Text, includeStackTrace || entry.Level == LogLevel.Error ? entry.Stack ?? "" : "", null));
        }
        return dump;
    }

    private static string Words(string id) => LocaleService.Current?.GetString(id) ?? "";

    private string TellPlace() => string.Format(CultureInfo.InvariantCulture, Words("ids_report_done"), Label.Escape(PrivateWords.Hide(_reportUrl)));

    private void ClearErrorMessage() => ResultMessageText.Write("");

    private void SetLoadingSpinnerVisible(bool isVisible)
    {
        ProgressBar?.Owner.SetActive(isVisible);
        ButtonsContainer.SafeSetActive(!isVisible);
    }

    private void SetFormEnabled(bool isEnabled)
    {
        SubmitButton?.Interactable = isEnabled;
        DescriptionField?.Interactable = isEnabled;
    }

    /// <summary>As large as its place allows, in its own shape.</summary>
    private void ShowPreview()
    {
        if (ScreenshotPreview?.Transform is not RectTransform place || preview is null)
            return;
        ScreenshotPreview.Picture = preview;
        place.SetSize(new Vector2(preview.Width, preview.Height) * Math.Min(place.Size.X / preview.Width, place.Size.Y / preview.Height));
    }

    /// <summary>Afterwards there are the buttons for the finished report instead.</summary>
    private void SetSubmitButtonVisible(bool isVisible)
    {
        SubmitButton?.Owner.SetActive(isVisible);
        CopyToClipboardButton?.Owner.SetActive(!isVisible);
        OpenInBrowserButton?.Owner.SetActive(!isVisible);
        DeleteButton?.Owner.SetActive(!isVisible);
    }

    private void ShowMessage(string message) => ResultMessageText.Write(message);

    private string CreateReportData()
    {
        var report = new JsonObject
        {
            ["userDescription"] = DescriptionField?.Text ?? "",
            ["console"] = CreateConsoleDump(_consoleEntries, NumericStepper?.Value ?? 100, StackTraceToggle is { IsOn: true }).ToJsonString(Plain),
            ["systemInformation"] = _cachedSystemInformationAsJson ??= SystemReport.Make().ToJsonString(Plain),
        };
        if (ScreenshotToggle is { IsOn: true } && picture is not null)
            report["screenshot"] = _cachedScreenshotDataAsBase64String ??= Convert.ToBase64String(picture);
        return report.ToJsonString(Plain);
    }

    private IEnumerator SubmitCo()
    {
        yield return Wait.FrameEnd;
        _reportData = CreateReportData();
        var path = Path.Combine(DataFolders.Persistent, Folder, string.Create(CultureInfo.InvariantCulture, $"report-{DateTime.Now:yyyy-MM-dd-HHmmss}.json"));
        var bytes = Encoding.UTF8.GetBytes(_reportData);
        var writing = Task.Run(() => SafeFile.Write(path, bytes, isPrivate: true));
        while (!writing.IsCompleted)
        {
            ProgressBar?.Value += (1 - ProgressBar.Value) * 0.1f;
            yield return null;
        }
        if (writing.Exception is { } failure)
            OnSendReportError(new JsonObject { ["error"] = failure.InnerException?.Message });
        else
            OnSendReportSuccess(new JsonObject { ["url"] = path });
    }

    private void OnSendReportSuccess(JsonNode node)
    {
        _reportUrl = (string?)node["url"] ?? "";
        draft.Value = null;
        ShowMessage(TellPlace());
        DescriptionField?.IsReadOnly = true;
        SetSubmitButtonVisible(false);
        SetLoadingSpinnerVisible(false);
        SetFormEnabled(true);
    }

    private void OnSendReportError(JsonNode node)
    {
        Log.Warning($"The report can't be written: {node["error"]}");
        ShowMessage(Words("ids_report_failed"));
        SetLoadingSpinnerVisible(false);
        SetFormEnabled(true);
        OptionsContainer.SafeSetActive(true);
    }
}
