using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Ui;

public sealed class LocaleServiceTests
{
    private static readonly (string, string)[] Files =
    [
        ("Localization/text_EN.json", """[{"id":"ids_a","text":"A"},{"id":"ids_b","text":"B"},{"id":"ids_gap","text":null},{"id":"ids_kills","text":"{0} kills"}]"""),
        ("Localization/text_DE.json", """[{"id":"ids_b","text":null},{"id":"ids_a","text":"x"},{"id":"ids_a","text":"ä","note":1}]"""),
        ("Localization/text_RU.json", """[{"id":"ids_a","text":"а"},{"id":"ids_b","text":"б"}]"""),
        ("Localization/text_FR.json", """[{"id":"ids_a","text":"""),
    ];

    [Fact]
    [Provokes("Localization/text_FR")]
    public void Texts_fall_back_to_English()
    {
        using var game = new ViewWorld(Files);
        var locale = LocaleService.Current!;
        Assert.Equal(("German", "DE"), locale.SetLanguage("German"));
        Assert.Equal(["ä", "B", " ", ""], new[] { "ids_a", "ids_b", "ids_gap", "ids_none" }.Select(locale.GetString));
        locale.SetLanguage("Russian");
        Assert.Equal("б", locale.GetString("ids_b"));
        Assert.Equal(("English", "EN"), locale.SetLanguage("Klingon"));

        locale.SetLanguage("Russian");
        Assert.Equal(("French", "FR"), locale.SetLanguage("French"));
        Assert.Equal("A", locale.GetString("ids_a"));
        Assert.Contains(game.Errors, e => e.Contains("Localization/text_FR"));
    }

    [Theory]
    [InlineData("de-AT en-US", "German")]
    [InlineData("zh-Hans-CN pt-BR en-US", "Portuguese(BR)")]
    [InlineData("pt-PT", "Portuguese")]
    [InlineData("es-ES", "Spanish")]
    [InlineData("es-419 es-ES", "Spanish(LATAM)")]
    [InlineData("en-GB de-DE", "English")]
    [InlineData("C", "English")]
    [InlineData("", "English")]
    public void A_new_player_reads_the_first_of_his_languages_that_the_game_has(string tags, string language) =>
        Assert.Equal(language, GameSettings.LanguageFor(tags.Split(' ')));

    [Fact]
    public void Capitals_follow_the_language()
    {
        using var game = new ViewWorld();
        LocaleService.Current!.SetLanguage("Turkish");
        Assert.Equal("İIÇ", string.Concat("iıç".Select(Label.CapitalOf)));
        LocaleService.Current.SetLanguage("German");
        Assert.Equal("IIÄ", string.Concat("iıä".Select(Label.CapitalOf)));
    }

    [Fact]
    public void A_change_of_language_reaches_what_is_shown()
    {
        using var game = new ViewWorld([.. Files, ("T.xml", """
            <Object name="T" rect="fill">
              <Object name="Kills"><Label/><LocalizedItem stringId="ids_kills" values="5" format="{0}:"/></Object>
              <Object name="A"><Label/><LocalizedItem stringId="ids_a"/></Object>
              <Object name="None"><Label/><LocalizedItem stringId="ids_none"/></Object>
            </Object>
            """)]);
        var locale = LocaleService.Current!;
        GameSettings.Instance.Language = "English";
        locale.SetLanguage("English");
        var shown = game.World.Content.Load<SceneObject>("T")!.Copy(game.Container.ScreensLayer).GetAllInChildren<Label>();
        Assert.Equal(["5 kills:", "A", "[localize this]"], shown.Select(l => l.Text));
        locale.SetLanguage("German");
        Assert.Equal("ä", shown[1].Text);
    }

    [Fact]
    public void Keys_are_called_what_the_players_keyboard_prints_also_after_a_change()
    {
        using var game = new ViewWorld([("Localization/text_EN.json", """[{"id":"ids_walk","text":"[W] or [UP]"}]"""), ("T.xml", """
            <Object name="T" rect="fill">
              <Object name="Text"><Label/><LocalizedItem stringId="ids_walk"/></Object>
              <Object name="Sign"><Label/><KeyBadge key="W" name="#Sign"/></Object>
            </Object>
            """)]);
        var shown = game.World.Content.Load<SceneObject>("T")!.Copy(game.Container.ScreensLayer).GetAllInChildren<Label>();
        Assert.Equal(["W or [UP]", "W"], shown.Select(l => l.Text));
        game.World.Module<InputModule>().Letters = "QBCDEFGHIJKLMNOPARSTUVZXYWM',./";
        Assert.Equal(["Z or [UP]", "Z"], shown.Select(l => l.Text));
    }

    [Fact]
    public void Levels_are_called_like_their_weapon()
    {
        using var game = new PlayerGame();
        var locale = LocaleService.Current!;
        locale.SetLanguage("Russian");
        var weapon = DBManager.weaponTable.GetRecordByWeaponName("Kestrel")!;
        Assert.All(weapon.weaponUpgrades, level => Assert.Equal("Кестрел", locale.GetItemName(level.itemRecord!)));
        Assert.Single(weapon.weaponUpgrades.Select(level => locale.GetItemDescription(level.itemRecord!)).Distinct(), text => text.Length > 10);
        Assert.Equal("New", locale.GetItemName(new ItemRecord { id = 99999, name = "New" }));
    }

    [Fact]
    public void Linked_texts_take_the_smallest_size()
    {
        using var game = new ViewWorld([.. Files, ("T.xml", """
            <Object name="T" rect="center 400 400">
              <Object name="Long" rect="center 120 40"><Label autoSize="true" minSize="10" maxSize="40" wraps="false"/><LocalizedItem stringId="ids_long" linkedFontSizeItems="#Short"/></Object>
              <Object name="Short" rect="center 120 40"><Label autoSize="true" minSize="10" maxSize="40" wraps="false"/><LocalizedItem stringId="ids_short"/></Object>
            </Object>
            """)]);
        LocaleService.Current!.SetString("ids_long", "A rather long title");
        LocaleService.Current.SetString("ids_short", "A");
        var made = game.World.Content.Load<SceneObject>("T")!.Copy(game.Container.ScreensLayer);
        var labels = made.GetAllInChildren<Label>();
        game.Frames(3);
        Assert.True(labels[0].ShownSize < 20);
        Assert.Equal(labels[0].ShownSize, labels[1].ShownSize);

        LocaleService.Current.SetString("ids_long", "Ab");
        made.GetInChildren<LocalizedItem>()!.ApplyLocalizedString();
        game.Frames(3);
        Assert.True(labels[1].ShownSize > 25);
    }
}
