using Sixfold.Game.Ui;

namespace Sixfold.Game.Tools;

/// <summary>Where the <see cref="BugReporter"/> stands.</summary>
public sealed class ReportPanel : FrontPanel
{
    public override void OnEscape() => Get<BugReporter>()?.Close();

    internal void Leave() => Close();
}
