namespace Sixfold.Game.Ui;

/// <summary>Asks before the program ends.</summary>
public sealed class LeavePanel : FrontPanel
{
    public static void Show() => FrontLayer.Show<LeavePanel>("Ui/Front/LeavePanel");

    public override void OnEscape() => OnStayClick();

    public override void OnEnter() => OnStayClick();

    public void OnStayClick()
    {
        UISoundType.DefaultButtonClick.Play();
        Close();
    }

    public void OnLeaveClick() => World.Quit();
}
