using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Core;

public sealed class HelperTests
{
    [Theory]
    [InlineData(999, 2, true, "999 bytes")]
    [InlineData(1000, 2, true, "0.98 KB")]
    [InlineData(1024, 2, false, "1.00 KB")]
    [InlineData(1048576, 1, false, "1.0 MB")]
    [InlineData(0, 2, false, "0.00 bytes")]
    [InlineData(-2048, 3, false, "-2.0 KB")]
    [InlineData(long.MinValue, 0, false, "-8.0 EB")]
    public void Sizes_are_short(long bytes, int places, bool whole, string expected) =>
        Assert.Equal(expected, StringUtil.BytesToShortString(bytes, places, whole));

    [Fact]
    public void Texts_stay_what_they_were()
    {
        Assert.Equal("Zoë 名", StringUtil.FromBase64(StringUtil.ToBase64("Zoë 名")));
        Assert.Equal("secret", StringUtil.Unsecure(StringUtil.Secure("secret")));
        foreach (var text in new[] { "", "plain" })
            Assert.Equal(text, CryptoTool.Decrypt(CryptoTool.Encrypt(text, "right"), "right"));
        Assert.Equal("", CryptoTool.Decrypt(CryptoTool.Encrypt("plain", "right"), "wrong"));
        Assert.Equal("d41d8cd98f00b204e9800998ecf8427e", "".GetMd5Hash());
        Assert.Equal("$1,234.50 CAD", StringUtil.getFormattedCurrencyString(1234.5m, "CAD"));
    }

    [Fact]
    public void Dates_and_spans_read_as_people_write_them()
    {
        Assert.Equal(62_135_596_800, DateTime.UnixEpoch.TotalSeconds());
        Assert.Equal(1_600_000_000, DateTimeExtensions.FromUnixTime(1_600_000_000).ToUnixTime());
        Assert.Equal("1 DAYS 01:01:01", DateTimeExtensions.TimeSpanToString(90061));
        Assert.Equal("00:00:59", DateTimeExtensions.TimeSpanToString(59));
        Assert.Equal(new DateTime(2021, 2, 28), new UDateTime { day = 31, month = 2, year = 2021 }.Value);
        var moment = new DateTime(2021, 2, 28, 13, 5, 7);
        Assert.Equal(moment, ((UDateTime)moment).Value);
        Assert.Equal("1st 2nd 3rd 4th 11th 13th 21st 111th", string.Join(' ', new[] { 1, 2, 3, 4, 11, 13, 21, 111 }.Select(TimeUtils.OrdinalNumber)));
    }

    [Fact]
    public void Weighted_draws_follow_their_weights()
    {
        var random = new MyRandom { seed = 5 };
        Assert.Equal("c", random.GetWeightedRandomItem(["a", "b", "c"], item => item == "c" ? 3 : 0));
        Assert.Null(random.GetWeightedRandomItem(["a"], _ => 1, ["a"]));
        var count = Enumerable.Range(0, 4000).Count(_ => random.GetWeightedRandomItem(["rare", "often"], item => item == "rare" ? 1 : 3) == "rare");
        Assert.InRange(count, 850, 1150);

        using var world = new World();
        var forward = Angles.ToRotation(new Vector3(0, 90, 0));
        for (var i = 0; i < 200; i++)
            Assert.True(URandom.RandomDirectionInUnitCone(60, forward, 0.5f).X < -MathF.Cos(float.DegreesToRadians(30.01f)));
    }

    [Theory]
    [InlineData(1, 0, 90)]
    [InlineData(0, 1, 0)]
    [InlineData(-1, 0, 270)]
    [InlineData(0, -1, 180)]
    [InlineData(-1, -1, 225)]
    public void Headings_go_round(float x, float z, float expected) =>
        Assert.Equal(expected, MathExt.CalculateHorizontalAngle(Vector3.Zero, new Vector3(x, 0, z)), 3);

    [Fact]
    public void Children_come_in_reading_order()
    {
        using var world = new World();
        var parent = new SceneObject();
        foreach (var (name, x, y) in new[] { ("Slot_3", -3, 2), ("Slot_1", 0, 5), ("Item_2", -4, 2), ("Slot", 9, 9) })
            new SceneObject(name, parent.Transform).Transform.LocalPosition = new Vector3(x, y, 0);
        Assert.Equal(["Slot", "Slot_1", "Item_2", "Slot_3"], SceneObjectUtils.GetChildsOfType<Transform>(parent).Select(t => t.Owner.Name));
        Assert.Equal(["Slot_1", "Item_2", "Slot_3"], SceneObjectUtils.GetChildsOfTypeById<Transform>(parent).Select(t => t.Owner.Name));
    }

    [Fact]
    public void Repeating_timers_fire_until_they_are_stopped()
    {
        using var world = new World();
        var timer = new DynamicTimer();
        var fired = new List<long>();
        timer.StartRepeatly(1, () => fired.Add(world.Clock.FrameCount));
        for (var i = 0; i < 9; i++)
            world.Step(0.3f);
        timer.Stop();
        world.Step(2);
        Assert.Equal([4, 8], fired);
    }

    [Fact]
    public void Cached_pictures_are_found_by_their_own_name()
    {
        using var world = new World(new WorldOptions { ContentFolders = [.. ContentFolder.FindAll()] });
        Cache.LoadFolder<Sprite>("Textures/Weapons/WeaponSolid");
        var grenade = Cache.GetObject<Sprite>("GrenadeSolid");
        Assert.NotNull(grenade);
        Assert.Null(Cache.GetObject<Texture>("GrenadeSolid"));

        Cache.Unload("GrenadeSolid", "unknown");
        Assert.Null(Cache.GetObject<Sprite>("GrenadeSolid"));
        Cache.Load<Sprite>("Textures/Weapons/WeaponSolid/GrenadeSolid");
        Assert.NotNull(Cache.GetObject<Sprite>("GrenadeSolid"));
    }

    [Fact]
    [Provokes("load image data")]
    public void Who_asked_for_a_picture_that_can_not_be_had_hears_so()
    {
        using var world = new World();
        var images = new ImageService(new RoutineExecuter());
        var answers = new List<Sprite?>();
        for (var i = 1; i <= 2; i++)
        {
            images.DownloadOrLoadTexture("no address", answers.Add);
            Wait.Until(() => answers.Count == i, () => world.Step(0.01f));
        }
        Assert.Equal([null, null], answers);
    }

    [Fact]
    public void Stored_files_stay_in_the_data_folder()
    {
        using var world = new World();
        DiskStorage.WriteText("note", "text");
        Assert.Equal("text", DiskStorage.ReadText("note"));
        DiskStorage.Remove("note");
        Assert.Throws<ArgumentException>(() => DiskStorage.Write("../outside", []));
        Assert.Throws<ArgumentException>(() => DiskStorage.Read("/etc/hostname"));
    }
}
