extern alias compiler;

using System.Globalization;
using System.Numerics;
using System.Text;
using compiler::Sixfold.Catalogue;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Tests.Data;
using Xunit.Abstractions;

namespace Sixfold.Game.Tests.Combat;

/// <summary>Every weapon fights a duel at each distance; its times are printed beside what the catalogue promises.</summary>
public sealed class DuelTests(ITestOutputHelper output)
{
    /// <summary>The distances at which the catalogue's report gives a time, and the place of those that are fought.</summary>
    private static readonly (int Place, float Metres)[] Distances = [(1, 5), (3, 15), (4, 30)];

    [Fact]
    public void Weapons_defeat_a_player_in_the_time_that_the_catalogue_promises()
    {
        var promises = ReadPromises();
        using var arena = new Arena();
        URandom.weapon.seed = 7;
        var target = arena.Add(isPlayers: false, new Vector3(0, 0, -5), 1);
        target.Get<CharacterRespawner>()!.PositioningMode = PositioningMode.None;
        var table = new StringBuilder("Seconds to defeat a player, measured (promised), from the hip / aiming\n");
        var wrong = new List<string>();
        foreach (var weapon in DBManager.weaponTable.Where(weapon => weapon.weaponPrefab.Length > 0))
        {
            var shooter = weapon.WeaponClass == WeaponClass.Grenade
                ? arena.Add(isPlayers: false, Vector3.Zero, 0, "Talon", weapon.weaponName)
                : arena.Add(isPlayers: false, Vector3.Zero, 0, weapon.weaponName);
            // Body hits: the eye looks a little down.
            shooter.Get<LocalLookSource>()!.Target = target.FindDeep("ChestBox");
            table.Append(CultureInfo.InvariantCulture, $"{weapon.weaponName,-10}");
            foreach (var (place, metres) in Distances)
            {
                target.Transform.Position = new Vector3(0, 0, -metres);
                table.Append(CultureInfo.InvariantCulture, $"  {metres,2} m:");
                for (var aimed = 0; aimed < 2; aimed++)
                {
                    var promise = promises[weapon.weaponName][place].Split('/')[aimed];
                    var measured = Fight(arena, shooter, target, weapon.WeaponClass, aimed == 1);
                    table.Append(CultureInfo.InvariantCulture, $" {measured,5} ({promise,4})");
                    if (!Keeps(measured, promise, isSure: aimed == 1 && weapon.WeaponClass != WeaponClass.Shotgun))
                        wrong.Add($"{weapon.weaponName} at {metres} m: {measured} instead of {promise}");
                }
            }
            table.AppendLine();
            Network.Destroy(shooter);
            arena.Step(0.1f);
        }
        output.WriteLine(table.ToString());
        Assert.True(wrong.Count == 0, string.Join('\n', [.. wrong, table.ToString()]));
    }

    /// <returns>The seconds from the first shot, or "-" when nobody dies of it.</returns>
    private static string Fight(Arena arena, SceneObject shooter, SceneObject target, WeaponClass kind, bool isAiming)
    {
        var health = target.Get<CharacterHealth>()!;
        var character = shooter.Get<CharacterLocomotion>()!;
        target.Get<CharacterRespawner>()!.Respawn();
        NamedEvents.Execute(shooter, CharacterEvents.Respawn);
        arena.Step(1);
        if (isAiming && !character.GetAbility<Aim>()!.Start())
            return "-";
        var isThrow = kind == WeaponClass.Grenade;
        if (isThrow)
            character.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)kind, force: true);
        var time = arena.Until(() => !health.IsAlive(), 6, isThrow ? null : () => character.GetAbility<Use>()!.Start());
        character.GetAbility<Aim>()!.Stop(force: true);
        arena.Step(0.5f);
        return float.IsFinite(time) ? time.ToString("0.00", CultureInfo.InvariantCulture) : "-";
    }

    /// <summary>Where luck has no part, to a frame or two. Nothing harms beyond its range.</summary>
    private static bool Keeps(string measured, string promise, bool isSure)
    {
        if (promise == "-" || !isSure)
            return promise != "-" || measured == "-";
        return measured != "-" && MathF.Abs(float.Parse(measured, CultureInfo.InvariantCulture) - float.Parse(promise, CultureInfo.InvariantCulture)) < 0.06f;
    }

    private static Dictionary<string, string[]> ReadPromises()
    {
        var report = new StringWriter();
        Assert.True(CatalogueCompiler.Run(Path.Combine(Repository.Root, "content"), null, report, TextWriter.Null));
        return report.ToString().Split('\n')
            .Select(line => line.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            .Where(cells => cells.Length > 8 && cells[2..8].All(cell => cell.Contains('/')))
            .ToDictionary(cells => cells[0], cells => cells[2..8]);
    }
}
