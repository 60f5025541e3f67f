using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Social;

/// <summary>Asks for the microphone. Once it is granted, the dialog turns the player's option on and goes.</summary>
public sealed class MicrophonePermissionDialog : BaseViewController
{
    private const float PermissionPause = 0.2f;

    [Inject] private readonly GameSettings gameSettings = null!;

    public void OnYesClick() => Platforms.Microphone.Grant();

    public void OnNoClick() => CloseItself();

    public override IEnumerator InitializeDialog()
    {
        yield return base.InitializeDialog();
        StartRoutine(CheckMicrophonePermission());
    }

    private IEnumerator CheckMicrophonePermission()
    {
        while (!Platforms.Microphone.IsGranted)
            yield return Wait.Seconds(PermissionPause);
        gameSettings.IsMicrophoneEnabled = true;
        CloseItself();
    }
}
