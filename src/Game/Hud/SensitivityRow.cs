using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>
/// How fast the player turns. Equal ways of the slider, which runs from 0 to 1, change that by equal ratios, so slow hands find their pace as
/// exactly as fast ones. A stored value that the slider lacks shows at its low end and stays until the player changes it.
/// </summary>
public sealed class SensitivityRow : DIBehaviour
{
    private const float Least = 0.2f, Most = 3;

    public Slider? sensitivitySlider;
    public Label? sensitivityText;

    [Inject] private readonly GameSettings gameSettings = null!;

    public void OnSensitivityPressed() => UISoundType.DefaultButtonClick.Play();

    public void OnSensitivityChanged(float place)
    {
        gameSettings.Sensitivity = Least * MathF.Pow(Most / Least, place);
        Write();
        Dispatch(NotificationType.OnGameSensitivityChanged, new NotificationParams(gameSettings.Sensitivity));
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        var stored = gameSettings.Sensitivity;
        sensitivitySlider?.SetWithoutEvent(stored is < Least or > Most ? 0 : MathF.Log(stored / Least) / MathF.Log(Most / Least));
        Write();
    }

    private void Write() => sensitivityText.Write((gameSettings.Sensitivity * 5).ToString("0.0", CultureInfo.InvariantCulture));
}
