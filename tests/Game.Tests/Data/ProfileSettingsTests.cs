using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Tests.Data;

/// <summary>What settings keep in the player's record.</summary>
public sealed class ProfileSettingsTests : IDisposable
{
    private readonly CatalogueWorld catalogue = new();
    private readonly UserRecord player = UserDBManager.user.Current;

    public void Dispose() => catalogue.Dispose();

    [Fact]
    [Provokes("the player's SkillDBList")]
    public void Bought_skills_add_up_until_another_profile_takes_their_place()
    {
        var skills = catalogue.World.Content.Load<PlayerSkillsSettings>("Settings/PlayerSkillsSettings")!;
        Assert.Equal(1, skills.GetWeaponDamageMultiplier(WeaponClass.Pistol));

        skills.AddBoughtSkills(1, 1);
        player.boughtSkills = skills.BoughtSkillsJson;

        Assert.Equal("""{"skills":[{"skillId":1,"boughtLevel":1}]}""", player.boughtSkills);
        Assert.Equal(1.04f, skills.GetWeaponDamageMultiplier(WeaponClass.Pistol));
        Assert.Equal(1, skills.GetWeaponDamageMultiplier(WeaponClass.Shotgun));
        player.boughtSkills = "";
        Assert.Equal(1, skills.GetWeaponDamageMultiplier(WeaponClass.Pistol));
        player.boughtSkills = """{"skills":[{"skillId":5,"boughtLevel":99},{"skillId":77,"boughtLevel":1}]}""";
        Assert.Equal(1.15f, skills.PlayerHealthMultiplier);
        player.boughtSkills = "{ broken";
        Assert.Equal(1, skills.PlayerHealthMultiplier);
    }

    [Fact]
    public void A_zombie_map_ends_at_its_last_level()
    {
        var maps = catalogue.World.Content.Load<GrindSettings>("Settings/GrindSettings")!;

        maps.AddPlayedCount(8, 8);
        maps.AddPlayedCount(8, 5);
        maps.GetAllPlayedMapCount(out var played, out var all);

        Assert.Equal((10, 10, 10), (maps.GetPlayedMapCount(8), played, all));
        Assert.Equal("""{"maps":[{"mapID":8,"playCount":10}]}""", maps.PlayedMapsJson);
    }

    [Theory]
    [InlineData("2030-01-02", 3, false, true)]
    [InlineData("2030-01-01", 3, false, false)]
    [InlineData("2030-01-05", 3, false, false)]
    [InlineData("2030-01-02", 2, false, false)]
    [InlineData("2030-01-02", 3, true, false)]
    public void An_offer_shows_in_its_time_to_its_rank_until_it_is_bought(string now, int rank, bool isBought, bool isAvailable)
    {
        var offers = new OffersSettings();
        var offer = new OfferInfo
        {
            offerID = "starter",
            rank = 3,
            disposable = true,
            startDate = new DateTime(2030, 1, 1),
            endDate = new DateTime(2030, 1, 5),
        };
        player.playerRank = rank;
        if (isBought)
            offers.AddBoughtOffer(offer);

        Assert.Equal(isAvailable, offers.IsOfferAvailable(offer, DateTime.Parse(now)));
        Assert.Throws<ArgumentException>(() => offers.AddBoughtOffer(new OfferInfo()));
    }

    /// <summary>One is left out of the round once it is bought.</summary>
    [Theory]
    [InlineData(1, 3)]
    [InlineData(4, 6)]
    [InlineData(8, 7)]
    public void Another_offer_greets_the_player_each_day(int rank, int inAWeek)
    {
        var offers = catalogue.World.Content.Load<OffersSettings>("Settings/OffersSettings")!;
        player.playerRank = rank;
        var week = Enumerable.Range(1, 7).Select(day => offers.FindOfferOfDay(new DateTime(2030, 1, day), static _ => true)!).ToList();
        Assert.Equal(inAWeek, week.Distinct().Count());
        Assert.All(week.Zip(week.Skip(1)), static days => Assert.NotSame(days.First, days.Second));
        offers.AddBoughtOffer(week[0]);
        Assert.DoesNotContain(week[0], Enumerable.Range(1, 7).Select(day => offers.FindOfferOfDay(new DateTime(2030, 1, day), static _ => true)));
    }

    [Theory]
    [Provokes("The options of this device start anew")]
    [InlineData(null, 1, -12)]
    [InlineData("{ broken", 1, -12)]
    [InlineData("""{"MusicVolume":0}""", 0, -156)]
    public void Volumes_reach_the_mixer_in_decibels(string? stored, float volume, float decibels)
    {
        var services = new SceneObject("Services");
        var prefs = services.Add<PlayerPrefsService>();
        var options = services.Add<GameOptionsService>();
        if (stored != null)
            prefs.SetString("LocalGameSettings", stored);
        new Injector(type => type == typeof(IPlayerPrefsService) ? prefs : GameAudioSettings.Instance).Inject(options, true);

        options.Run();

        Assert.Equal(volume, options.MusicVolume);
        Assert.Equal(decibels, GameAudioSettings.Instance.audioMixer!.GetVolume("VolumeOfMusic"));
        Assert.Equal(stored is not ['{', '"', ..], prefs.GetString("LocalGameSettings", "").StartsWith("""{"AutoSharing":true,"Framerate":1,"""));
    }
}
