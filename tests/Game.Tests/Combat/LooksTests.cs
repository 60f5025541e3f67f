/*
 * Checks how fighters and their weapons look: clothes, costumes, paints, charms, kill counters,
 * glow and body pose. Tests of what others see run two networked players, create a character on
 * the first and follow it on both by its view id, with Arm giving it a painted gun and Find,
 * MaterialOf and Costume reading the result. The remaining tests use a local Arena. Choices are
 * set on the user before the character is created, and time is stepped before the outcome is read.
 */
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Players;

namespace Sixfold.Game.Tests.Combat;

/// <summary>
/// The fixture is one server for the whole class, so the networked tests use room names of their
/// own, "looks" and "costume".
/// </summary>
[Collection(nameof(Alone))]
public sealed class LooksTests(PatientServer server) : IClassFixture<PatientServer>
{
    private const int BrickShirt = 52, SandTrousers = 64, Shades = 11, LynxMask = 1, Beekeeper = 21, Citrus = 6, Mp5 = 12, AmberCounter = 822;

    [Fact]
    public void Others_see_what_a_player_wears_and_how_his_weapon_is_painted()
    {
        using var players = new OnlinePlayers(server);
        players.EnterRoom("looks");
        foreach (var player in players.All)
            player.Do(_ => PhotonPool.StaticReinitPool());
        var id = players.First.Do(_ =>
        {
            // The clothes go into the first player's user record before Network.Create, so the new
            // character can take them from there.
            var user = UserDBManager.user.Current;
            user.SetIdSkinBySlot(SkinClass.Tshirts, BrickShirt);
            user.SetIdSkinBySlot(SkinClass.Pants, SandTrousers);
            user.SetIdSkinBySlot(SkinClass.Glasses, Shades);
            user.SetIdSkinBySlot(SkinClass.Masks, LynxMask);
            return Network.Create("Characters/Match/Player", Vector3.Zero, Quaternion.Identity)!.ViewID;
        });
        // A view that has not arrived yet gives null, which fails the pattern, so the wait simply
        // goes on.
        players.Until(_ => Network.FindView(id)?.Get<LocalPlayer>() is { IsReady: true });
        // Armed on the second player's side, because the gun is inspected there as an onlooker
        // sees it.
        players.Second.Do(_ => Arm(id));
        players.Until(_ => MaterialOf(id, "Body/Shirt") == "BrickShirt" && MaterialOf(id, "Body/Pants") == "SandTrousers" && MaterialOf(id, "Body/Mask") == "Lynx");
        Assert.All(players.All, player => Assert.True(player.Do(_ => Find(id, "Body/Glasses").IsActive)));
        Assert.Equal("BrickShirt", players.First.Do(_ => MaterialOf(id, "FirstPerson/Sleeves")));
        players.Second.Do(_ =>
        {
            var gun = Network.FindView(id)!.Get<Inventory>()!.Held!.thirdPersonObject!;
            Assert.Equal("Citrus", gun.FindDeep("Body")!.Get<MeshRenderer>()!.MainMaterial!.Name);
            Assert.NotNull(gun.FindDeep("Pendant"));
        });

        // The falling body wears the same clothes.
        players.First.Do(game =>
        {
            var player = Network.FindView(id)!.Owner;
            var camera = game.World.Content.Load<SceneObject>("Characters/Match/Camera")!.Copy();
            // The camera is attached to the character before StartDeath is called for the same
            // character.
            camera.Get<CameraController>()!.AttachCharacter(player);
            var fallen = game.World.Content.Load<SceneObject>("Characters/Match/DeathView")!.Copy();
            fallen.Get<LocalPlayerDeathObject>()!.StartDeath(player, null, isHeadShot: false, 0);
            var (mask, worn) = (fallen.FindDeep("Mask")!.Get<MeshRenderer>()!, Find(id, "Body/Mask").Get<MeshRenderer>()!);
            // Part is compared along with the material, so a mask of the wrong shape in the right
            // paint would fail too.
            Assert.Equal((worn.Part, worn.MainMaterial), (mask.Part, mask.MainMaterial));
            camera.Destroy();
            fallen.Destroy();
        });

        // The view shows neither the inside of the fighter's own clothes, nor the arms of a fighter behind the eye.
        players.Second.Do(game =>
        {
            var eye = new SceneObject("Eye").Add<Camera>().Transform;
            // Taken before any pitch is applied, so the eye is shifted level even when it looks
            // steeply down.
            var forward = eye.Forward;
            // A positive distance puts the fighter in front of the eye. In front, the body is
            // hidden at 0.2 but shown at 0.8, even with a pitch of 85; behind, it is hidden at 0.8
            // and shown again at 1.2.
            foreach (var (ahead, pitch, isHidden) in new[] { (0.2f, 0, true), (0.8f, 0, false), (0.8f, 85, false), (-0.8f, 0, true), (-1.2f, 0, false) })
            {
                eye.Rotation = Angles.ToRotation(new Vector3(pitch, 0, 0));
                eye.Position = Network.FindView(id)!.Transform.Position + new Vector3(0, 1.6f, 0) - forward * ahead;
                game.World.Step(0.02f);
                // Hidden means drawn as shadow only: the renderer stays in use and the fighter
                // keeps his shadow.
                Assert.Equal(isHidden, Find(id, "Body/Shirt").Get<Renderer>()!.isOnlyShadow);
            }
        });
    }

    [Fact]
    public void Who_joins_late_meets_a_player_in_his_costume()
    {
        using var players = new OnlinePlayers(server);
        // Only opens the room; the second player comes in at JoinRoom, after the character has
        // been created and armed.
        players.OpenRoom("costume");
        foreach (var player in players.All)
            player.Do(_ => PhotonPool.StaticReinitPool());
        var id = players.First.Do(_ =>
        {
            UserDBManager.user.Current.SetIdSkinBySlot(SkinClass.Costumes, Beekeeper);
            return Network.Create("Characters/Match/Player", Vector3.Zero, Quaternion.Identity)!.ViewID;
        });
        players.First.Do(_ => Arm(id));
        // A player without the view passes at once, since the second one is not in the room yet
        // and would otherwise block the wait.
        players.Until(_ => Network.FindView(id) is null || Network.FindView(id)!.Get<LocalPlayer>() is { IsReady: true });
        players.JoinRoom("costume");
        players.Until(_ => Costume(id) is "Beekeeper");
        players.Second.Do(_ => Arm(id));
        players.Step();
        players.Second.Do(_ =>
        {
            var gun = Network.FindView(id)!.Get<Inventory>()!.Held!.thirdPersonObject!;
            // With a costume on, the ordinary Body is switched off, so a gun still hanging there
            // would vanish with it. It must sit under the costume instead.
            Assert.Equal("Beekeeper", gun.GetInParents<CharacterSkinView>()!.Owner.Name);
            Assert.True(gun.IsActiveInHierarchy);
            Assert.False(Find(id, "Body").IsActive);
        });

        // The same bodies serve other characters next.
        var used = players.All.Select(player => player.Do(_ => Network.FindView(id)!.Owner)).ToArray();
        players.First.Do(_ => Network.Destroy(used[0]));
        players.Until(_ => Network.FindView(id) is null);
        players.Step();
        // A returned body must have lost the costume and have its ordinary Body switched on again,
        // or the next character would inherit the look.
        Assert.All(used, body => Assert.Equal((false, true), (body.FindDeep("Beekeeper") is not null, body.FindDeep("Body")!.IsActive)));
    }

    [Fact]
    public void A_gun_in_the_own_hands_carries_what_the_player_chose_for_it()
    {
        using var arena = new Arena();
        arena.User.isBattleTutorialFinished = true;
        // The weapon is added to the inventory first, as its record is fetched next and used
        // without a null check.
        UserDBManager.userInventory.AddItem(DBManager.weaponTable.GetRecordById<WeaponRecord>(Mp5)!.idItem, 1, true);
        var own = UserDBManager.userWeapons.GetRecordByWeaponId(Mp5)!;
        (own.charmId, own.skinId, own.equipStatTrackId) = (1, Citrus, AmberCounter);
        own.AddPurchasedStatTracks(AmberCounter);
        // Created after the charm, paint and counter are chosen, so the gun is built with them.
        var player = arena.Add(isPlayers: true, Vector3.Zero, 0, "MP5", "Talon");
        var gun = player.Get<Inventory>()!.Held!;
        var model = gun.firstPersonObject!;
        Assert.Equal("Citrus", model.FindDeep("Body")!.Get<MeshRenderer>()!.MainMaterial!.Name);
        arena.Step(2);
        var (place, pendant) = (model.FindDeep("Charm")!, model.FindDeep("Pendant")!);
        // After two seconds of swinging the pendant must hang near its place on the gun, yet not
        // exactly on it: the lower bound catches one that was never let down.
        Assert.InRange(Vector3.Distance(place.Transform.Position, pendant.Transform.Position), 0.005f, 0.12f);

        for (var kills = 1; kills <= 6; kills++)
            NamedEvents.Execute(player, CharacterEvents.PlayerPlaying, PlayerPlayingEvent.Kill, DBManager.weaponUpgradeTable.GetBaseWeaponUpgradeRecord(Mp5));
        // A kill counts on the knife that made it, though the gun is back in hand by then.
        NamedEvents.Execute(player, CharacterEvents.PlayerPlaying, PlayerPlayingEvent.Kill, DBManager.weaponUpgradeTable.First(static level => level.weaponRecord?.WeaponClass == WeaponClass.Knife));
        var digits = model.GetInChildren<StatTrack3DView>(evenInactive: true)!.numberPlaceholders;
        // Turns the sprites back into numbers. Six gun kills read 0, 0, 0, 0, 6; had the knife
        // kill counted here, the last digit would be 7.
        Assert.Equal([0, 0, 0, 0, 6], digits.Select(digit => Enumerable.Range(0, 10).Single(number => WeaponStatTracksData.Instance.GetSpriteByNumber(number) == digit.Sprite)));

        var customize = gun.Get<WeaponCustomize>()!;
        // Charm id 0 takes the pendant off, which is looked for after a short step.
        customize.UpdateCharm(0);
        arena.Step(0.1f);
        Assert.Null(model.FindDeep("Pendant"));
    }

    [Fact]
    public void A_gun_that_shines_does_so_more_with_each_kill_up_to_the_fifth()
    {
        using var arena = new Arena();
        var player = arena.Add(isPlayers: true, Vector3.Zero, 0, "Osprey", "Wren");
        // The pistol has no glow component, so the effect belongs to particular weapons and
        // callers must expect null.
        Assert.Null(player.Get<Inventory>()!.GetItem(0, ItemType.Of(WeaponClass.Pistol))!.Get<WeaponFX>());
        var glow = player.Get<Inventory>()!.GetItem(0, ItemType.Of(WeaponClass.MachineGun))!.Get<WeaponFX>()!;
        // The glowing gun has to be in hand, because the kills below name no weapon record.
        player.Get<Inventory>()!.Equip(glow.Get<Item>());
        var powers = new List<float>();
        for (var kills = 1; kills <= 6; kills++)
        {
            NamedEvents.Execute(player, CharacterEvents.PlayerPlaying, PlayerPlayingEvent.Kill, null);
            powers.Add(glow.CurrentGlowPower);
        }
        // Each kill adds 32 up to the fifth, 5 × 32 = 160, and the sixth leaves it there.
        Assert.Equal([32, 64, 96, 128, 160, 160], powers);
    }

    [Fact]
    public void A_paint_for_all_guns_lies_on_the_body_of_each_and_leaves_its_glass_clear()
    {
        using var arena = new Arena();
        var body = World.Current.Content.Load<Material>("WeaponSkins/Glacier/Body");
        var guns = DBManager.weaponSkinsTable.Where(skin => skin.item!.name == "Glacier").ToList();
        // Assert.All passes on an empty list, so a missing skin name would go unnoticed without
        // this.
        Assert.NotEmpty(guns);
        Assert.All(guns, skin =>
        {
            var gun = ItemTemplates.Find(skin.weapon!.weaponPrefab)!.Copy().Get<Item>()!;
            gun.Paint(skin.id);
            foreach (var look in (SceneObject[])[gun.firstPersonObject!, gun.thirdPersonObject!])
            {
                var meshes = look.GetAllInChildren<MeshRenderer>(evenInactive: true);
                // Same asks for the very same material object, so the guns share one body material
                // rather than holding copies.
                Assert.All(meshes.Where(mesh => mesh.Part == "Body"), mesh => Assert.Same(body, mesh.MainMaterial));
                foreach (var mesh in meshes)
                    Assert.All(mesh.MaterialSlots.Zip(mesh.Materials), slot => Assert.True(slot.First is not ("Glass" or "Glow") || slot.Second.Name == slot.First));
            }
        });
    }

    /// <summary>
    /// The limit lies between the two cases: after a turn of 40 the body stays 40 behind, after 70
    /// it has caught up to 0.
    /// </summary>
    [Theory]
    [InlineData(40, 40)]
    [InlineData(70, 0)]
    public void Feet_stand_still_until_the_body_has_turned_too_far(float turned, float behind)
    {
        using var arena = new Arena();
        var fighter = arena.Add(isPlayers: false, Vector3.Zero, 0, "MP5");
        fighter.Get<CharacterLocomotion>()!.Yaw = turned;
        arena.Step(1.2f);
        var body = fighter.Get<AnimatorMonitor>()!.body!;
        // The angle is relative to the fighter, so a body that kept its old heading after a turn
        // of 40 reads -40.
        Assert.Equal(-behind, body.Transform.LocalAngles.Y, 5f);
        var aim = body.Bone("ItemRight")!.Forward with { Y = 0 };
        // The weapon hand must point ahead even while the feet lag. Height is dropped, and a dot
        // product of 0.98 allows about 11 degrees to either side.
        Assert.InRange(Vector3.Dot(Vector3.Normalize(aim), fighter.Transform.Forward), 0.98f, 1);
    }

    [Fact]
    public void Who_throws_a_grenade_stands_sideways_and_looks_ahead()
    {
        using var arena = new Arena();
        var fighter = arena.Add(isPlayers: false, Vector3.Zero, 0, "MP5", "Ember");
        var inventory = fighter.Get<Inventory>()!;
        var body = fighter.Get<AnimatorMonitor>()!.body!;
        inventory.Equip(inventory.GetItem(0, ItemType.Of(WeaponClass.Grenade)));
        arena.Step(0.3f);
        // The body turns by -45 relative to the fighter while the grenade is held, and returns to
        // 0 with the gun.
        Assert.Equal(-45, body.Transform.LocalAngles.Y, 2f);
        inventory.Equip(inventory.GetItem(0, ItemType.Of(WeaponClass.MachineGun)));
        arena.Step(0.4f);
        Assert.Equal(0, body.Transform.LocalAngles.Y, 2f);
    }

    [Fact]
    public void What_is_kept_in_memory_dresses_and_arms_like_what_is_read_anew()
    {
        using var arena = new Arena();
        var read = Everything();
        // Two nulls would compare equal below, so each thing must first be shown to exist.
        Assert.All(read, thing => Assert.NotNull(thing));
        arena.World.StartRoutine(GlobalSkinContainer.PreloadContainer());
        arena.World.StartRoutine(GlobalItemContainer.PreloadContainer());
        // The preloading runs as routines over several steps; reading earlier could still bypass
        // the containers.
        arena.Until(() => GlobalSkinContainer.Instance is not null && GlobalItemContainer.Instance is not null);
        Assert.Equal(read, Everything());

        // Lists things in table order, so both runs can be compared item by item. Masks and
        // costumes have loaders of their own, and other classes give a material.
        static List<object?> Everything() =>
        [
            .. DBManager.weaponTable.Select(weapon => ResourceWrapper.GetItemByName(weapon.weaponPrefab)),
            .. DBManager.skinTable.Select<SkinRecord, object?>(skin => skin.SkinClass switch
            {
                SkinClass.Masks => ResourceWrapper.GetMask(skin.skinPrefab),
                SkinClass.Costumes => ResourceWrapper.GetIngameCostume(skin.skinPrefab),
                _ => ResourceWrapper.GetIngameMaterial(skin.SkinClass, skin.skinPrefab),
            }),
        ];
    }

    /// <summary>
    /// Follows the path name by name, searching each below the one found before. This keeps
    /// "Body/Mask" from matching a Mask elsewhere on the character.
    /// </summary>
    private static SceneObject Find(int id, string path)
    {
        var at = Network.FindView(id)!.Owner;
        foreach (var name in path.Split('/'))
            at = at.FindDeep(name)!;
        return at;
    }

    /// <summary>
    /// Null when the view, the wrapper or the costume is missing, so it can be polled before the
    /// character arrives.
    /// </summary>
    private static string? Costume(int id) => Network.FindView(id)?.Get<CharacterViewWrapper>()?.Costume?.skinPrefab;

    private static string? MaterialOf(int id, string path) => Find(id, path).Get<MeshRenderer>()!.MainMaterial?.Name;

    /// <summary>
    /// Gives the character a painted gun with a charm on the calling player's side only. The info
    /// must be handed to Init before LoadWeapons, and paint and charm are keyed by the weapon's id.
    /// </summary>
    private static void Arm(int id)
    {
        var character = Network.FindView(id)!;
        var info = new PlayerGameInfo { id = id, team = 0 };
        info.idWeaponUpgrades.Add(Mp5);
        info.weaponsSkinsDict[Mp5] = Citrus;
        info.weaponsCharmsDict[Mp5] = 1;
        character.Get<UserInfoTraker>()!.Init(info);
        character.Get<CharacterLoadout>()!.LoadWeapons();
    }
}
