namespace Sixfold.Game.Ui;

/// <summary>The match in a level, as far as views have to know of it.</summary>
internal interface IMatchView
{
    /// <summary>The keys are free for what lies in front.</summary>
    bool IsOver { get; }
}
