using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Which wave it is.</summary>
public sealed class ZombieTopCounter : DIBehaviour
{
    public Label? counterText;

    [Inject] private readonly ILocaleService localeService = null!;

    private int shown = -1;

    protected override void OnFrame()
    {
        if (GameModeManager.CurrentGameMode is not ZombieGameMode mode || mode.CurrentWaveIndex + 1 == shown)
            return;
        shown = mode.CurrentWaveIndex + 1;
        counterText.Write(localeService.Format("ids_zombie_wave_counter", shown, mode.TotalWavesCount));
    }
}
