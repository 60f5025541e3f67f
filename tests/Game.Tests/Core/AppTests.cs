using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Tests.Core;

public sealed class AppTests
{
    [Fact]
    public void All_services_run()
    {
        using var game = new GameWorld().Start();

        var services = App.Instance.Owner.Components.OfType<IService>().ToList();
        var written = typeof(App).Assembly.GetTypes().Where(type => type.IsAssignableTo(typeof(IService)) && !type.IsAbstract);
        Assert.Equal(written.ToHashSet(), services.Select(service => service.GetType()).ToHashSet());
        Assert.All(services, service => Assert.Equal(ServiceStatus.Running, service.GetStatus()));
        Assert.All(App.Instance.Owner.Components.OfType<ISubsystem>(), group => Assert.Equal(SubsystemStatus.Running, group.GetStatus()));

        game.World.TellPause(true);
        Assert.All(services, service => Assert.True(service.IsPaused));
    }

    [Fact]
    [Provokes("Product options error")]
    public void Settings_left_out_of_content_have_their_own_values()
    {
        using var game = new GameWorld(
            ("Scenes/Preloader.xml", "<Scene><Object name='Settings'><SettingsContainer allSettings='One Two'/></Object></Scene>"),
            ("One.xml", "<GameSettings RespawnTime='7'/>"),
            ("Two.xml", "<GameSettings RespawnTime='8'/>")).Start();

        var settings = App.GetSettings()!;
        Assert.Equal(11, settings.ActiveSettings.Count);
        Assert.Equal(7, settings.GameSettings.RespawnTime);
        Assert.NotNull(settings.OffersSettings);

        var asks = new SceneObject().Add<AsksForSettings>();
        Assert.Same(settings.GameSettings, asks.settings);
    }

    private sealed class AsksForSettings : DIBehaviour
    {
        [Inject] public GameSettings settings = null!;
    }
}
