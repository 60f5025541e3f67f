using Sixfold.Engine;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tools;

/// <summary>One line of the log in the <see cref="DebugPanel"/>.</summary>
public sealed class DebugLine : CellView
{
    public Label? text;
    public Color normalColor, warningColor, errorColor;

    private Action<LogEntry>? chosen;
    private LogEntry entry;

    public void Fill(LogEntry line, Action<LogEntry> onChosen)
    {
        (entry, chosen) = (line, onChosen);
        text.Write($"{line.Utc:HH:mm:ss} {LogWriter.WithoutColours(line.Text).ReplaceLineEndings(" ")}");
        text?.Color = line.Level switch
        {
            LogLevel.Error => errorColor,
            LogLevel.Warning => warningColor,
            _ => normalColor,
        };
    }

    public void OnClick() => chosen?.Invoke(entry);
}
