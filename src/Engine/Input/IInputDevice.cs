namespace Sixfold.Engine;

internal interface IInputDevice
{
    string Clipboard { get; set; }

    /// <param name="into">What the devices say.</param>
    /// <param name="isWriting">A field takes the keys.</param>
    void Read(InputSnapshot into, bool isWriting);

    /// <inheritdoc cref="HostSystem.TakeComposed"/>
    string TakeComposed();

    void CapturePointer(bool isCaptured);

    /// <summary>What was clicked since the last reading was meant for others.</summary>
    void ForgetClicks();
}
