using Sixfold.Game.Core;

namespace Sixfold.Game.Hud;

/// <summary>All that a player sees and touches in a fight against zombies. On the way to the next wave it gives way to a film.</summary>
public sealed class ZombieGameScreen : FightScreen
{
    public CinematicWindow? CinematicWindow;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnPlayerDeath, (_, _) => Hide());
        Subscribe(NotificationType.OnPlayerRespawn, (_, _) => Show());
        Subscribe(NotificationType.OnCompleteZombieWave, (_, _) =>
        {
            Hide();
            CinematicWindow?.Open();
        });
        Subscribe(NotificationType.OnStartZombieWave, (_, _) => CinematicWindow?.Close(Show));
    }
}
