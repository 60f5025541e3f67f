using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>How fast the player turns. A stored value that the slider lacks shows at its low end and stays until the player changes it.</summary>
public sealed class SensitivityRow : DIBehaviour
{
    public Slider? sensitivitySlider;
    public Label? sensitivityText;

    [Inject] private readonly GameSettings gameSettings = null!;

    public void OnSensitivityPressed() => UISoundType.DefaultButtonClick.Play();

    public void OnSensitivityChanged(float value)
    {
        gameSettings.Sensitivity = value;
        Write();
        Dispatch(NotificationType.OnGameSensitivityChanged, new NotificationParams(value));
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        var stored = gameSettings.Sensitivity;
        if (sensitivitySlider is { } slider)
            slider.SetWithoutEvent(stored < slider.Min || stored > slider.Max ? slider.Min : stored);
        Write();
    }

    private void Write() => sensitivityText.Write((gameSettings.Sensitivity * 5).ToString("0.0", CultureInfo.InvariantCulture));
}
