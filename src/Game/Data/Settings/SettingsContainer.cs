using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>Holds the one settings object of each kind for the whole run. What content leaves out gets its class's own values.</summary>
public sealed class SettingsContainer : Component
{
    /// <summary>The same assets that the static <c>Instance</c> of their classes gives.</summary>
    public List<DataAsset>? allSettings;

    private static readonly PerWorld<SettingsContainer?> current = new();
    private static readonly PerWorld<SettingsContainer?> active = new();

    /// <summary>The one whose settings are injected. Null until the services start.</summary>
    internal static SettingsContainer? Active => active.Value;

    /// <summary>In the order in which they are registered for injection.</summary>
    public IReadOnlyList<ISettings> ActiveSettings { get; private set; } = [];

    public ApplicationSettings AppSettings { get; private set; } = null!;

    public GameSettings GameSettings { get; private set; } = null!;

    public UiSystemSettings UiSysSettings { get; private set; } = null!;

    public RandomNamesSettings RandomNamesSettings { get; private set; } = null!;

    public IapProductsSettings IapProductsSettings { get; private set; } = null!;

    public TutorialSettings TutorialSettings { get; private set; } = null!;

    public OffersSettings OffersSettings { get; private set; } = null!;

    public GameAudioSettings GameAudioSettings { get; private set; } = null!;

    public LocalNotificationSettings LocalNotificationSettings { get; private set; } = null!;

    public PlayerSkillsSettings PlayerSkillsSettings { get; private set; } = null!;

    public GrindSettings GrindSettings { get; private set; } = null!;

    public void FinalizeSettings()
    {
        Choose(allSettings ?? []);
        active.Value = this;
    }

    public void CreateDefault() => Choose([]);

    protected override void OnCreate()
    {
        if (current.Value.Exists())
        {
            Owner.DestroyNow();
            return;
        }
        current.Value = this;
        World.Keep(Owner);
    }

    protected override void OnDestroy()
    {
        if (current.Value == this)
            current.Value = null;
        if (active.Value == this)
            active.Value = null;
    }

    private void Choose(List<DataAsset> authored)
    {
        AppSettings = Find<ApplicationSettings>(authored);
        GameSettings = Find<GameSettings>(authored);
        UiSysSettings = Find<UISystemSettingsAsset>(authored).Data;
        RandomNamesSettings = Find<RandomNamesSettings>(authored);
        IapProductsSettings = Find<IapProductsSettings>(authored);
        TutorialSettings = Find<TutorialSettings>(authored);
        OffersSettings = Find<OffersSettings>(authored);
        GameAudioSettings = Find<GameAudioSettings>(authored);
        LocalNotificationSettings = Find<LocalNotificationSettings>(authored);
        PlayerSkillsSettings = Find<PlayerSkillsSettings>(authored);
        GrindSettings = Find<GrindSettings>(authored);
        ActiveSettings =
        [
            AppSettings, GameSettings, UiSysSettings, RandomNamesSettings, IapProductsSettings, TutorialSettings, OffersSettings,
            GameAudioSettings, LocalNotificationSettings, PlayerSkillsSettings, GrindSettings,
        ];
    }

    /// <summary>The first of exactly this class: one of a derived class is something else.</summary>
    private static T Find<T>(List<DataAsset> authored) where T : DataAsset, new()
    {
        foreach (var asset in authored)
            if (asset.Exists() && asset.GetType() == typeof(T))
                return (T)asset;
        return new T();
    }
}
