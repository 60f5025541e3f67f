using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Tests.Combat;

/// <summary>Looks at real pixels of what fighters wear.</summary>
[Collection(nameof(Alone))]
public class SideTests
{
    [DisplayFact]
    public void A_foe_wears_red_and_a_friend_lighter_clothes_that_are_none_at_any_distance()
    {
        using var game = Show();
        new SceneObject("Eye").Add<Camera>();
        var faults = new List<string>();
        foreach (var detail in (Detail[])[Detail.Lowest, Detail.High])
            foreach (var away in (float[])[2, 4, 6, 12])
                foreach (var (cloth, color) in ((string, Color)[])[("navy", new(0.12f, 0.2f, 0.4f)), ("brick", new(0.7f, 0.2f, 0.15f)), ("moss", new(0.3f, 0.45f, 0.2f)), ("white", new(0.9f, 0.9f, 0.9f))])
                {
                    game.World.Module<RenderModule>().Options.ShaderDetail = detail;
                    var (foe, friend) = (Worn(game, color, away, "Foe"), Worn(game, color, away, "Friend"));
                    if (foe.R < 1.3f * Math.Max(foe.G, foe.B) || friend.R > 1.1f * friend.B || Brightness(friend) < Brightness(foe) + 0.03f)
                        faults.Add($"{cloth} at {away} m, {detail}: foe {foe}, friend {friend}");
                }
        Assert.Empty(faults);
    }

    /// <summary>Half the opacity marks a chest.</summary>
    [DisplayFact]
    public void Chests_differ_from_near_in_all_but_brightness_and_only_by_their_side_from_afar()
    {
        using var game = Show();
        new SceneObject("Eye").Add<Camera>();
        var (yellow, teal) = (new Color(0.8f, 0.75f, 0.1f, 0.5f), new Color(0.1f, 0.5f, 0.5f, 0.5f));
        foreach (var side in (string[])["Foe", "Friend"])
        {
            Assert.True(Apart(3, side) > 0.25f);
            Assert.True(Apart(14, side) < 0.12f);
        }
        Assert.True(Brightness(Worn(game, teal, 3, "Friend")) > Brightness(Worn(game, yellow, 3, "Foe")) + 0.03f);

        float Apart(float away, string side)
        {
            var (one, other) = (Worn(game, yellow, away, side), Worn(game, teal, away, side));
            return Vector3.Distance(new Vector3(one.R, one.G, one.B), new Vector3(other.R, other.G, other.B));
        }
    }

    /// <summary>As on the podium, whose picture has no perspective.</summary>
    [DisplayFact]
    public void Clothes_on_show_keep_their_colours_in_the_light_of_their_side()
    {
        using var game = Show();
        new SceneObject("Eye").Add<Camera>().orthographicSize = 1;
        var slanting = AddBox(new Vector3(0, 0, -20), new Color(0.12f, 0.12f, 0.12f));
        (slanting.Transform.Rotation, slanting.Transform.LocalScale) = (Quaternion.CreateFromAxisAngle(Vector3.UnitY, 1), new Vector3(3, 3, 0.02f));
        var look = slanting.Get<ModelRenderer>()!;
        var plain = Brightness(game.Middle());
        look.finish = game.World.Content.Load<Finish>("Characters/Sides/Friend");
        Assert.InRange(Brightness(game.Middle()), plain, plain + 0.03f);
    }

    private static PictureWorld Show()
    {
        var content = ContentFolder.FindAll()[^1];
        return new PictureWorld(hasWindow: true, [.. Directory.GetFiles(Path.Combine(content, "Characters/Sides")).Select(file => (Path.GetRelativePath(content, file), File.ReadAllText(file)))]);
    }

    /// <summary>What a fighter's clothes look like.</summary>
    private static Color Worn(PictureWorld game, Color cloth, float away, string side)
    {
        var body = AddBox(new Vector3(0, 0, -away - 0.5f), cloth);
        body.Get<ModelRenderer>()!.finish = game.World.Content.Load<Finish>($"Characters/Sides/{side}");
        var seen = game.Middle();
        body.Destroy();
        return seen;
    }

    private static SceneObject AddBox(Vector3 place, Color cloth)
    {
        var box = new SceneObject("Box");
        box.Transform.Position = place;
        box.Add<ModelRenderer>().Model = Model.FromMesh(Shapes.Box(Vector3.One), new Material { BaseColor = cloth });
        return box;
    }

    private static float Brightness(Color color) => Vector3.Dot(new Vector3(color.R, color.G, color.B), new Vector3(0.3f, 0.59f, 0.11f));
}
