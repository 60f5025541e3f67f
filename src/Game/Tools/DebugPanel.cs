using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tools;

/// <summary>What a developer sees of the running game: its log, the options that can be changed, and the question to the room's master.</summary>
public sealed class DebugPanel : FrontPanel, ICellSource
{
    private const float LineHeight = 40;

    public CellList? list;
    public DebugLine? lineTemplate;

    /// <summary>The chosen line in full.</summary>
    public Label? detailsText;

    public Toggle? errorsToggle;
    public NumericStepper? crosshairStepper;
    public Button? askButton;

    private readonly DebugOptions options = new();
    private DebugConsole? console;
    private IReadOnlyList<LogEntry> lines = [];
    private int shown = -1;

    /// <summary>The player's own character, which carries the question.</summary>
    private LocalPlayer? Own => World.FindAll<LocalPlayer>().FirstOrDefault(static one => one is { IsReady: true, View.IsOwnedByLocalPlayer: true });

    public override void OnEscape() => Close();

    public override void OnEnter() => Close();

    public void OnCloseClick() => Close();

    public void OnFilterChanged() => shown = -1;

    public void OnCrosshairChanged()
    {
        if (crosshairStepper is not null)
            options.CrosshairThreshold = crosshairStepper.Value;
    }

    public void OnAskClick() => Own?.AskMaster();

    public void OnReportClick()
    {
        Close();
        BugReporter.Show();
    }

    public int GetNumberOfCells(CellList list) => lines.Count;

    public float GetCellViewSize(CellList list, int dataIndex) => LineHeight;

    public CellView GetCellView(CellList list, int dataIndex, int cellIndex)
    {
        var line = list.GetCellView(lineTemplate!);
        line.Fill(lines[dataIndex], ShowDetails);
        return line;
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        console = World.Find<DebugConsole>();
        options.OnPanelVisibilityChanged(true);
        crosshairStepper?.Value = options.CrosshairThreshold;
        askButton?.Interactable = Own is not null;
    }

    protected override void OnFrame()
    {
        if (console is null || list is null || console.Total == shown)
            return;
        shown = console.Total;
        var follows = list.Source is null || list.Scroll.NormalizedPosition.Y <= 0.01f;
        lines = errorsToggle is { IsOn: true } ? [.. console.Entries.Where(static line => line.Level == LogLevel.Error)] : console.Entries;
        if (list.Source is null)
            list.Source = this;
        else
            list.Reload();
        if (follows)
            list.Scroll.NormalizedPosition = default;
    }

    protected override void OnDestroy()
    {
        console?.TakePicture();
        base.OnDestroy();
    }

    private void ShowDetails(LogEntry entry) => detailsText.Write(LogWriter.WithoutColours(entry.Text) + (entry.Stack is null ? "" : "\n" + entry.Stack));
}
