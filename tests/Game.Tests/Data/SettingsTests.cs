using System.Collections;
using System.Reflection;
using System.Text.Json.Nodes;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Tests.Data;

public sealed class SettingsTests : IDisposable
{
    private readonly CatalogueWorld catalogue = new();

    private Content Content => catalogue.World.Content;

    public void Dispose() => catalogue.Dispose();

    [Fact]
    public void Every_setting_loads_and_names_only_what_the_catalogue_and_the_texts_have()
    {
        var texts = JsonNode.Parse(Content.Load<TextAsset>("Localization/text_EN")!.Text)!.AsArray()
            .Select(text => (string)text!["id"]!).ToHashSet();
        var settings = Content.LoadAll<DataAsset>("Settings");
        Assert.True(settings.Count > 30);

        foreach (var value in settings.SelectMany(setting => Values(setting, [])))
        {
            if (value is DBSetting name)
                Assert.NotEqual(0, name.GetType().GetProperty("id")!.GetValue(name));
            else if (value is string text && text.StartsWith("ids_"))
                Assert.Contains(text, texts);
        }
    }

    [Fact]
    public void Every_asset_that_code_asks_for_is_there()
    {
        var authored = Content.LoadAll<DataAsset>("Settings").Select(setting => setting.GetType()).ToHashSet();
        var classes = typeof(GameSettings).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(DataAsset)) && type.Namespace == typeof(GameSettings).Namespace)
            .Where(type => type.IsAssignableTo(typeof(ISettings)) || type.GetProperty("Instance") != null || type.GetProperty("Instanse") != null);

        Assert.Empty(classes.Except(authored));
    }

    [Fact]
    public void Presentation_covers_what_the_catalogue_has()
    {
        foreach (var rank in DBManager.playerRankTable)
            Assert.NotNull(RankIcons.Instance.GetSpriteByRank(rank.id));
        Assert.Null(RankIcons.Instance.GetSpriteByRank(0));
        Assert.Null(RankIcons.Instance.GetSpriteByRank(DBManager.playerRankTable.GetMaxRank() + 1));

        foreach (var item in DBManager.itemTable)
            Assert.NotNull(ItemPictures.Icon(item));
        foreach (var currency in Enum.GetValues<MoneyType>().Where(currency => currency != MoneyType.None))
            Assert.NotNull(ResourcesConfigs.Instance.GetIconByType(currency));
        Assert.Equal(Color.White, RarityColors.Instance.GetColorByType((ItemRarity)5));

        var avatars = AvatarsData.Instance.AllAvatars;
        Assert.Equal(Enumerable.Range(0, avatars.Count), avatars.Select(avatar => avatar.id));
        var emoticons = EmoticonsData.Instance.GetAllEmoticons;
        Assert.Equal(emoticons.Length, emoticons.Select(emoticon => emoticon.id).Distinct().Count());
        Assert.Equal(Enumerable.Range(1, 11), WeaponSkillsData.Instance.skills.Select(skill => skill.id));
        for (var percent = 0f; percent <= 100; percent += 0.5f)
            Assert.NotNull(DurabilityLevelsData.Instance.GetLevelByPercent(percent));
        Assert.Equal(6, ChestsData.Instance.GetPremiumChest);
        Assert.Equal(-1, ChestsData.Instance.GetChestByRarity(ItemRarity.PolarAurora));
        var effects = Content.Load<SurfaceEffects>("Settings/DataSets/SurfaceEffects")!.effects;
        Assert.Empty(Enum.GetValues<SurfaceType>().Except(effects.FindAll(static effect => effect.template is not null).Select(static effect => effect.surface)));
    }

    [Fact]
    public void A_new_player_can_fight()
    {
        var started = PlayerStartedItems.Instance;

        Assert.Contains(started.GetItems, pack => pack.item!.id == 442);
        Assert.Equal(1, started.GetItemRecordByItemId(442)!.count);
        Assert.Null(started.GetItemRecordByItemId(439));
        Assert.Equal(0, new PlayerStartedItems().GetResourcesCount(MoneyType.KeysCurrency));
        Assert.All(started.GetWeapons, equip => Assert.Equal(equip.weaponClass, equip.weapon!.record.weaponRecord!.WeaponClass));
        Assert.All(GameSettings.Instance.TutorialWeapons, equip => Assert.Equal(equip.weaponClass, equip.weapon!.record.weaponRecord!.WeaponClass));
    }

    [Fact]
    public void The_cards_of_a_win_hold_only_what_a_card_can_give() =>
        Assert.All(WINBonusRewardSetting.Instance.bonusRewards.Where(reward => reward.type == RewardType.Item), reward =>
            Assert.Contains(reward.item!.itemType, new[]
            {
                DBItemType.WeaponUpgrade, DBItemType.WeaponAccessories, DBItemType.Armor, DBItemType.Consumable, DBItemType.Skin, DBItemType.Resource,
            }));

    [Theory]
    [InlineData(10, 0, 30, 0.5f, 2)]
    [InlineData(10, 0, 30, 0.2f, 0)]
    [InlineData(0, 0, 0, 0.5f, 2)]
    public void A_case_is_drawn_by_its_weight(int first, int second, int third, float value, int expected)
    {
        var cases = new[] { first, second, third }
            .Select((weight, i) => new WINCaseData { chest = ChestSetting.Parse($"case {i}"), dropChance = weight }).ToArray();

        Assert.Equal($"case {expected}", new WINCasesData { cases = cases }.Draw(value).chest.code);
    }

    [Fact]
    public void Options_read_their_defaults_and_keep_what_the_player_chose()
    {
        var settings = GameSettings.Instance;
        var store = catalogue.World.Preferences;
        store.SetInt("Blood", 2);

        Assert.True(settings.IsMusicEnabled);
        Assert.False(settings.IsBloodEnabled);
        Assert.Equal(1, settings.Sensitivity);
        Assert.Equal(FPSType._60, settings.FPS);

        settings.TextureDetail = QualityType.Low;
        settings.IsMusicEnabled = false;
        settings.Sensitivity = 2;
        GameSettings.ClearAllPlayerPrefs();
        Assert.False(settings.IsMusicEnabled);
        Assert.False(store.HasKey("Music") || store.HasKey("Sensitivity"));
        // Two of the same key would change each other.
        var keys = Option.All.Select(static option => option.Key).Concat(GameSettings.Options.OfKind<NumberOption>().Select(static option => option.Key)).ToList();
        Assert.Equal(keys.Distinct(), keys);
        Assert.True(settings.IsLanguageAvailable("PT(BR)"));
        Assert.False(settings.IsLanguageAvailable("en"));
    }

    [Fact]
    public void What_the_player_has_not_chosen_sinks_to_what_his_graphics_card_draws_in_time()
    {
        var settings = GameSettings.Instance;
        var store = catalogue.World.Preferences;
        var card = catalogue.World.Module<DisplayModule>().Card = new CardQuality(store, "weak (TM) card (driver 1.0, system 6.1)");
        settings.IsRealtimeLightingEnabled = true;

        // Files that are read and a slow processor hold frames up, too, while the card may slow down. So do a new scene's textures for a moment.
        Draw(card, frames: 500, frame: 0.5f, drawing: 0.01f);
        Draw(card, frames: 2000, frame: 0.05f, drawing: 0.03f);
        for (var scene = 0; scene < 3; scene++)
        {
            Draw(card, frames: 20, frame: 1, drawing: 1);
            Draw(card, frames: 200, frame: 0.017f, drawing: 0.01f);
        }
        Assert.Equal(QualityType.High, settings.ShaderDetail);

        Draw(card, frames: 200, frame: 0.035f, drawing: 0.034f);
        Assert.Equal((QualityType.Medium, QualityType.High, 1f), (settings.ShaderDetail, settings.ModelDetail, settings.ResolutionPercent));
        Draw(card, frames: 2000, frame: 0.035f, drawing: 0.034f);
        Assert.Equal((QualityType.VeryLow, QualityType.VeryLow, 0.75f), (settings.ShaderDetail, settings.ModelDetail, settings.ResolutionPercent));
        Assert.True(settings.IsRealtimeLightingEnabled);
        Assert.False(settings.IsUseSimpleCharacter);

        // It never rises again by itself, nor with a new driver, and another card begins anew. One that was fast for an hour is trusted.
        Draw(card, frames: 2000, frame: 0.017f, drawing: 0.005f);
        Assert.Equal(QualityType.VeryLow, new CardQuality(store, "weak (TM) card (driver 1.1, system 6.2)").Best);
        var other = new CardQuality(store, "weak (TM) card's successor");
        Draw(other, frames: 60 * 3600, frame: 0.017f, drawing: 0.005f);
        Draw(other, frames: 2000, frame: 0.1f, drawing: 0.1f);
        Assert.Equal(QualityType.High, other.Best);
        // Then it is brought to a larger screen.
        Draw(other, frames: 200, frame: 0.035f, drawing: 0.034f, pixels: 3840 * 2160);
        Assert.Equal(QualityType.Medium, other.Best);

        static void Draw(CardQuality card, int frames, float frame, float drawing, int pixels = 1280 * 720)
        {
            for (var i = 0; i < frames; i++)
                card.Sinks(frame, drawing, wanted: 1 / 60f, pixels);
        }
    }

    [Fact]
    public void The_mail_to_the_makers_keeps_the_login_to_itself()
    {
        App.Device = DeviceIdentity.Make("0123456789abcdef0123456789abcdef");

        var mail = GameSettings.MailToString;

        Assert.StartsWith("mailto:support@sixfold.example?subject=Sixfold%20", mail);
        Assert.Contains("&body=", mail);
        Assert.DoesNotContain(App.DeviceId[..8], mail);
        Assert.DoesNotContain(' ', mail);
    }

    [Fact]
    public void Preferences_tell_the_kinds_of_their_values()
    {
        var prefs = new SceneObject("Services").Add<PlayerPrefsService>();
        prefs.SetString("a", "a");
        prefs.SetInt("one", 1);
        prefs.SetFloat("half", 0.5f);
        var field = 3;

        Assert.Equal(new object?[] { "a", 1, 0.5f, null }, new[] { "a", "one", "half", "none" }.Select(key => prefs.GetValue(key, null)).ToArray());
        Assert.False(prefs.SetField("field", ref field, 3));
        Assert.False(prefs.HasKey("field"));
        Assert.True(prefs.SetField("field", ref field, 4));
        Assert.Equal((4, 4), (field, prefs.GetInt("field", 0)));
    }

    [Fact]
    public void Containers_hold_nothing_until_they_are_preloaded_and_after_a_flush()
    {
        Assert.Null(GlobalSkinContainer.Instance);
        var steps = GlobalSkinContainer.PreloadContainer();
        while (steps.MoveNext())
            catalogue.World.Step(0.02f);

        Assert.NotNull(GlobalSkinContainer.Instance);
        Assert.Same(catalogue.World.Content.Load<Material>("Skins/InGame/Gloves/WorkGloves"), GlobalSkinContainer.Instance.GetIngameMaterial(SkinClass.Gloves, "WorkGloves"));
        Assert.Null(GlobalSkinContainer.Instance.GetIngameMaterial(SkinClass.Masks, "Lynx"));
        GlobalSkinContainer.Flush();
        GlobalSkinContainer.Flush();
        Assert.Null(GlobalSkinContainer.Instance);
    }

    private static IEnumerable<object> Values(object owner, HashSet<object> seen)
    {
        if (!seen.Add(owner))
            yield break;

        foreach (var field in owner.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
        {
            var value = field.GetValue(owner);
            foreach (var item in value is IEnumerable list and not string ? list.Cast<object?>() : [value])
            {
                if (item == null)
                    continue;
                yield return item;
                if (item.GetType() is { Namespace: "Sixfold.Game.Data", IsEnum: false } && item is not DBSetting)
                {
                    foreach (var inner in Values(item, seen))
                        yield return inner;
                }
            }
        }
    }
}
