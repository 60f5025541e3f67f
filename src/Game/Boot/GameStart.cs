using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Boot;

/// <inheritdoc cref="IGameStart"/>
public sealed class GameStart : Component, IGameStart
{
    public void AddSubsystems()
    {
        App.AddSubsystem<DataSubsystem>();
        App.AddSubsystem<AudioSubsystem>();
        App.AddSubsystem<GameSubsystem>();
        App.AddSubsystem<AnalyticsSubsystem>();
        App.AddSubsystem<NativeSubsystem>();
        App.AddSubsystem<UtilsSubsystem>();
        App.AddSubsystem<DisplaySubsystem>();
        App.AddSubsystem<CommunicationSubsystem>();
    }

    public IReadOnlyList<ISettings> FindSettings()
    {
        var settings = World.Find("Settings")?.Get<SettingsContainer>() ?? Owner.Add<SettingsContainer>();
        settings.FinalizeSettings();
        return settings.ActiveSettings;
    }

    public void Boot()
    {
        if (World.Content.Load<GameLoader>("GameLoader") is { } loader)
            loader.Copy().Load();
        else
            Log.Error("Failed to find GameLoader");
    }
}
