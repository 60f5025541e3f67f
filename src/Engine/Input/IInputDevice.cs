namespace Sixfold.Engine;

internal interface IInputDevice
{
    string Clipboard { get; set; }

    void Read(InputSnapshot into);

    void CapturePointer(bool isCaptured);
}
