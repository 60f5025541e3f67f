using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Ui;

/// <summary>Writes down what happens to it.</summary>
public sealed class RecordingView : BaseViewController
{
    public static List<string> Calls { get; } = [];

    public override void GetDialogData() => Calls.Add("GetDialogData");

    public override void SetDialogData() => Calls.Add("SetDialogData");

    public override void SetButtonListeners() => Calls.Add("SetButtonListeners");

    public override void InitWithData(object? data) =>
        Calls.Add(FormattableString.Invariant($"InitWithData {data} at {canvasGroup!.Alpha:0}, {Transform.Parent?.Owner.Name}"));

    protected override void OnAppInitialized()
    {
        Calls.Add("OnAppInitialized");
        base.OnAppInitialized();
    }

    protected override void onClosedInternal()
    {
        Calls.Add("closed");
        base.onClosedInternal();
    }
}
