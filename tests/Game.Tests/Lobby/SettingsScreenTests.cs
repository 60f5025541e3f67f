using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Tests.Ui;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Lobby;

public sealed class SettingsScreenTests
{
    [Fact]
    public void Only_the_player_changes_options_and_each_change_holds_at_once_and_is_kept()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var store = game.World.Preferences;
        var heard = new List<NotificationType>();
        foreach (var type in (NotificationType[])[NotificationType.PlayUISound, NotificationType.OnModelQualityChanged, NotificationType.OnGameResolutionChanged])
            App.Instance.Subscribe(type, (sent, _) => heard.Add(sent));

        var screen = ((BaseViewController)game.Dialogs.CreateDialog(ViewName.SettingsScreen)).Owner;
        game.Frames(20);
        Assert.Empty(heard);
        Assert.Equal(-1, store.GetInt("Model detail", -1));

        screen.FindDeep("ModelGroup")!.FindDeep("Low")!.Get<Toggle>()!.IsOn = true;
        Assert.Equal(QualityType.Low, GameSettings.Instance.ModelDetail);
        Assert.Equal((int)QualityType.Low, store.GetInt("Model detail", -1));
        Assert.Equal([NotificationType.PlayUISound, NotificationType.OnModelQualityChanged], heard);

        screen.FindDeep("Blood")!.Get<Toggle>()!.IsOn = false;
        Assert.Equal(0, store.GetInt("Blood", -1));

        // Dragging shows what would be; letting go chooses it.
        screen.FindDeep("VideoTab")!.Get<Toggle>()!.IsOn = true;
        heard.Clear();
        var resolution = screen.FindDeep("Resolution")!.Get<Slider>()!;
        resolution.Value = 0;
        Assert.Equal("50%", screen.FindDeep("ResolutionNumber")!.Get<Label>()!.Text);
        Assert.Empty(heard);
        resolution.OnRelease.Invoke();
        Assert.Equal(0.5f, store.GetFloat("ResolutionPercent", -1));
        Assert.Contains(NotificationType.OnGameResolutionChanged, heard);

        // The key for the full screen needs no option to be clicked.
        GameSettings.Instance.IsFullscreen = true;
        game.Frames(1);
        Assert.True(screen.FindDeep("FullscreenGroup")!.FindDeep("On")!.Get<Toggle>()!.IsOn);

        // The lists follow the language, and nothing else is chosen by it.
        heard.Clear();
        var languages = screen.FindDeep("Language")!.Get<DropDown>()!;
        languages.Value = languages.Options.ToList().IndexOf("Deutsch");
        Assert.Equal("German", store.GetString("Language", ""));
        Assert.Equal("Deutsch", languages.Options[languages.Value]);
        Assert.Equal("Nichts", screen.FindDeep("DoubleTap")!.Get<DropDown>()!.Options[0]);
        Assert.Equal([NotificationType.PlayUISound], heard);
        Assert.True(GameSettings.Instance.IsFullscreen);
    }

    /// <summary>Slow hands live at the slider's low end: there it must be as fine as anywhere.</summary>
    [Fact]
    public void Equal_ways_of_the_sensitivitys_slider_change_it_by_equal_ratios()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var settings = GameSettings.Instance;
        foreach (var stored in (float[])[0.2f, 0.37f, 1, 3, 7])
        {
            settings.Sensitivity = stored;
            var screen = ((BaseViewController)game.Dialogs.CreateDialog(ViewName.SettingsScreen)).Owner;
            game.Frames(20);
            screen.FindDeep("ControlsTab")!.Get<Toggle>()!.IsOn = true;
            game.Frames(2);
            Assert.Equal(stored, settings.Sensitivity);
            var slider = screen.FindDeep("Sensitivity")!.Get<Slider>()!;
            if (stored <= 3)
            {
                var place = slider.Value;
                slider.Value = 0.5f;
                slider.Value = place;
                Assert.Equal(stored, settings.Sensitivity, 0.001f);
            }
            var found = new List<float>();
            foreach (var place in (float[])[1, 0.75f, 0.5f, 0.25f, 0])
            {
                slider.Value = place;
                found.Add(settings.Sensitivity);
            }
            Assert.Equal((3, 0.2f), (found[0], found[^1]));
            Assert.All(found.Zip(found.Skip(1)), pair => Assert.Equal(MathF.Pow(15, 0.25f), pair.First / pair.Second, 0.01f));
            screen.Destroy();
        }
    }

    [Fact]
    public void Every_page_fits_beside_the_menu_in_any_window_and_language()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var screen = ((BaseViewController)game.Dialogs.CreateDialog(ViewName.SettingsScreen)).Owner;
        game.Frames(20);
        var tabs = screen.FindDeep("Tabs")!.GetAllInChildren<Toggle>();
        var locale = App.Instance.Get<ILocaleService>()!;
        foreach (var language in locale.SupportedLanguages.Keys.ToList())
            foreach (var window in (Vector2[])[new(1280, 1024), new(1024, 768), new(1920, 1200), new(1280, 720), new(3440, 1440)])
            {
                locale.SetLanguage(language);
                game.World.Module<CameraModule>().PixelSize = window;
                foreach (var tab in tabs)
                {
                    tab.IsOn = true;
                    game.Frames(2);
                    foreach (var scroll in screen.GetAllInChildren<ScrollView>())
                    {
                        var (left, right) = EdgesOf(scroll.Transform);
                        foreach (var part in scroll.Owner.GetAllInChildren<Graphic>())
                            Assert.True(EdgesOf(part.Transform) is var (from, to) && from > left - 1 && to < right + 1, $"{part} on {tab.Owner.Name}, {window}, {language}");
                    }
                }
            }

        static (float Left, float Right) EdgesOf(Transform part)
        {
            var rect = (RectTransform)part;
            var left = rect.Position.X - rect.Pivot.X * rect.Size.X;
            return (left, left + rect.Size.X);
        }
    }

    [Fact]
    public void A_match_that_begins_while_textures_change_finds_all_input_free()
    {
        using var game = new ViewWorld();
        DBManager.Init(null, false).MoveNext();
        var screen = ((BaseViewController)game.Dialogs.CreateDialog(ViewName.SettingsScreen)).Owner;
        game.Frames(20);
        screen.FindDeep("TextureGroup")!.FindDeep("Low")!.Get<Toggle>()!.IsOn = true;
        Assert.NotNull(game.World.Find<UILocker>());
        game.Send(NotificationType.CloseAllScreens);
        game.Frames(60);
        Assert.Null(game.World.Find<UILocker>());
        Assert.Null(game.Dialogs.GetOpenedDialogByName(ViewName.WaitLoaderDialog));
    }
}
