/*
 * Photographs the chosen weapons one after another and joins the pictures into a single PNG. Draw
 * picks and sorts the records, then DrawSides or DrawHands puts each weapon before the camera,
 * lets time pass with Step and calls Keep. Keep appends to cells, which Join finally lays out in
 * that same order. The step delegate is what moves the world on, and Step hides the cameras while
 * it runs, so a picture can only come from Keep.
 */
using System.Numerics;
using SkiaSharp;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Shot;

/// <summary>All weapons of the catalogue in one picture: from the side, all at one scale, or in the player's own hands on the range.</summary>
internal sealed class WeaponSheet(World world, Action step, ShotRequest request)
{
    public const float FrameSeconds = 1 / 30f;

    /// <summary>Metres across a cell that shows a weapon from the side.</summary>
    private const float SideWidth = 1.5f;

    private static readonly SKColor Panel = SKColor.Parse("#18243A");
    private static readonly SKColor Text = SKColor.Parse("#F2F5FA");

    private readonly List<(string Name, byte[] Picture)> cells = [];

    /// <returns>The sheet as a PNG; null when no weapon has one of the wanted names.</returns>
    public byte[]? Draw()
    {
        var wanted = request.Path.Split(',');
        // Names must match exactly, and records without a prefab are passed over. Within a class,
        // weapons without a required rank come first, as null sorts before any number.
        var weapons = DBManager.weaponTable.Where(weapon => weapon.weaponPrefab.Length > 0 && (request.Path == "All" || wanted.Contains(weapon.weaponName)))
            .OrderBy(weapon => weapon.WeaponClass).ThenBy(weapon => weapon.item?.requiredRank).ToList();
        if (weapons.Count == 0)
            return null;
        if (request.Weapons == "side")
            DrawSides(weapons);
        else
            DrawHands(weapons);
        return Join();
    }

    private void DrawSides(List<WeaponRecord> weapons)
    {
        Studio.Light();
        var camera = new SceneObject("Camera").Add<Camera>();
        var color = new Color(Panel.Red / 255f, Panel.Green / 255f, Panel.Blue / 255f);
        (camera.clear, camera.background, camera.orthographicSize) = (ClearMode.Color, color, SideWidth / 2 / camera.Aspect);
        camera.Transform.Position = new Vector3(3, 0.05f, 0);
        foreach (var weapon in weapons)
        {
            var model = ItemTemplates.ModelOf(weapon)!.Copy();
            Step(0.05f);
            var bounds = model.GetAllInChildren<Renderer>().Aggregate(default(Bounds), (all, part) => all.With(part.Bounds));
            camera.Transform.Position = new Vector3(3, bounds.Center.Y, bounds.Center.Z);
            camera.Transform.LookAt(bounds.Center with { X = 0 });
            Keep(weapon);
            // Removed before the next turn, or the next picture would show both models.
            model.Destroy();
        }
    }

    private void DrawHands(List<WeaponRecord> weapons)
    {
        world.LoadScene("ShootingRange");
        Step(0.05f);
        var visit = world.Find<RangeVisit>()!;
        visit.exit = null;
        // Loading goes on over several frames, so the world is stepped until the loadout reports
        // that it is loaded, for 300 steps at most.
        for (var i = 0; i < 300 && world.Find<CharacterLoadout>() is not { IsLoaded: true }; i++)
            step();
        var player = world.Find<CharacterLoadout>()!;
        var character = player.Get<CharacterLocomotion>()!;
        Step(0.1f);
        // The controls would end what is begun here, since none of their keys is held.
        world.Find<VirtualControlsManager>()?.Owner.Destroy();
        foreach (var weapon in weapons)
        {
            // A new record holds just this weapon, in the grenade list or the ordinary one
            // according to its class, and keeps the player's id. The loadout gets the record
            // before it is asked to change to the weapon.
            var record = new PlayerGameInfo { id = player.Get<UserInfoTraker>()!.PlayerGameInfo?.id ?? 1 };
            (weapon.WeaponClass == WeaponClass.Grenade ? record.idWeaponGrenadeUpgrades : record.idWeaponUpgrades).Add(weapon.id);
            player.Get<UserInfoTraker>()!.Init(record);
            player.CheckExchangeWeapon(weapon.id);
            character.GetAbility<EquipUnequip>()!.StartEquipUnequip(weapon.idWeaponClass, force: true);
            // A grenade flies as soon as it is in hand.
            Step(weapon.WeaponClass == WeaponClass.Grenade ? 0.25f : 1);
            // For "idle" there is no ability: nothing is started or stopped, and the weapon is
            // just held for the requested time.
            var ability = request.Weapons switch
            {
                "aim" => character.GetAbility<Aim>(),
                "reload" => character.GetAbility<Reload>(),
                "inspect" => character.GetAbility<Inspect>(),
                "use" => character.GetAbility<Use>(),
                _ => default(Ability),
            };
            if (ability is Reload)
            {
                // The weapon is used three times before a reload, 0.8 seconds apart. The requested
                // time counts only from the start of the reload itself.
                for (var shots = 0; shots < 3; shots++)
                {
                    character.GetAbility<Use>()!.Start();
                    Step(0.8f);
                }
            }
            ability?.Start();
            Step(request.Time);
            Keep(weapon);
            // Ended by force and given time to settle, so that the next weapon does not begin in
            // the middle of this one's movement; a grenade gets 3 seconds.
            ability?.Stop(force: true);
            Step(weapon.WeaponClass == WeaponClass.Grenade ? 3 : 0.3f);
        }
    }

    /// <summary>Draws nothing meanwhile: only the last moment is looked at.</summary>
    private void Step(float seconds)
    {
        // Only cameras that were on are remembered, so those already off stay off afterwards. Time
        // is rounded up to whole frames: 0.25 seconds take 8 steps, 0 seconds none.
        var cameras = world.FindAll<Camera>().FindAll(camera => camera.Enabled);
        cameras.ForEach(camera => camera.Enabled = false);
        for (var time = 0f; time < seconds; time += FrameSeconds)
            step();
        cameras.ForEach(camera => camera.Enabled = true);
    }

    private void Keep(WeaponRecord weapon)
    {
        // Save yields once and takes the picture when it is resumed at the end of a frame. The two
        // steps let that happen before Keep returns, with the cameras on again, so the caller may
        // then change the scene.
        world.StartRoutine(Save(), FrameStage.FrameEnd);
        step();
        step();

        System.Collections.IEnumerator Save()
        {
            yield return null;
            cells.Add((weapon.weaponName, world.Module<RenderModule>().TakePicture()));
        }
    }

    private byte[] Join()
    {
        // As near to a square as possible: 5 cells give 3 columns and 2 rows. There must be at
        // least one cell, or the division fails; Draw returns earlier when no weapon matches.
        var columns = Math.Min(cells.Count, (int)MathF.Ceiling(MathF.Sqrt(cells.Count)));
        var rows = (cells.Count + columns - 1) / columns;
        const int Gap = 4;
        using var sheet = new SKBitmap(columns * (request.Width + Gap) + Gap, rows * (request.Height + Gap) + Gap);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(SKColor.Parse("#0E1726"));
        using var paint = new SKPaint { Color = Text, IsAntialias = true };
        using var font = new SKFont(SKTypeface.Default, request.Height / 14f);
        for (var i = 0; i < cells.Count; i++)
        {
            // Cells fill row by row with a gap on every side. At 400x300, cell 4 is in column 1
            // and row 1, so it starts at 408, 308.
            var (x, y) = (Gap + i % columns * (request.Width + Gap), Gap + i / columns * (request.Height + Gap));
            using var picture = SKBitmap.Decode(cells[i].Picture);
            canvas.DrawBitmap(picture, x, y, SKSamplingOptions.Default);
            canvas.DrawText(cells[i].Name, x + font.Size * 0.6f, y + font.Size * 1.2f, SKTextAlign.Left, font, paint);
        }
        using var data = sheet.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }
}
