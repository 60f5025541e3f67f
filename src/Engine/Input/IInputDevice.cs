namespace Sixfold.Engine;

internal interface IInputDevice
{
    string Clipboard { get; set; }

    void Read(InputSnapshot into);

    void CapturePointer(bool isCaptured);

    /// <summary>What was clicked since the last reading was meant for others.</summary>
    void ForgetClicks();
}
