namespace Sixfold.Engine;

internal interface IInputDevice : IDisposable
{
    string Clipboard { get; set; }

    void Read(InputSnapshot into);

    void CapturePointer(bool isCaptured);
}
