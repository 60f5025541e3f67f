using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>
/// The weapons that characters hold. A weapon is its class's template in "Items" with its own model from "Models/Weapons"; one that
/// differs in more has a template of its own name there.
/// </summary>
public sealed class ItemTemplates : WorldModule
{
    private readonly Dictionary<string, SceneObject?> known = new(StringComparer.OrdinalIgnoreCase);

    /// <param name="name">The catalogue's name of the weapon's model. Letter case doesn't matter.</param>
    /// <returns>Null when there is no such weapon.</returns>
    public static SceneObject? Find(string name) => World.Current.Module<ItemTemplates>().FindOne(name);

    /// <summary>A weapon's bare model.</summary>
    public static SceneObject? ModelOf(WeaponRecord weapon) => World.Current.Content.Load<SceneObject>("Models/Weapons/" + weapon.weaponPrefab);

    private SceneObject? FindOne(string name)
    {
        if (!known.TryGetValue(name, out var template))
            known.Add(name, template = World.Content.Load<SceneObject>("Items/" + name) ?? Make(name));
        return template;
    }

    private SceneObject? Make(string name)
    {
        if (DBManager.weaponTable.FirstOrDefault(weapon => weapon.weaponPrefab.Equals(name, StringComparison.OrdinalIgnoreCase)) is not { } weapon
            || ModelOf(weapon) is not { } model
            || World.Content.Load<SceneObject>("Items/Classes/" + weapon.WeaponClass) is not { } general
            || World.Content.Load<SceneObject>("Items/Made") is not { } shelf)
            return null;
        var made = general.Copy(shelf.Transform);
        made.Name = weapon.weaponPrefab;
        var item = made.Get<Item>()!;
        foreach (var look in (ReadOnlySpan<SceneObject?>)[item.firstPersonObject, item.thirdPersonObject])
            if (look is not null)
                model.Copy(look.Transform);
        return made;
    }
}
