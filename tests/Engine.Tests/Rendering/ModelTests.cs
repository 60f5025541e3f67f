/*
 * Loads the small model "Body" as an object tree and as a mesh for one renderer, and checks what
 * each of the two yields. Most values follow from the model's own numbers, such as an arm 1 m to
 * the right and 1 m up. Each test makes its own PictureWorld without a window, so it needs no
 * display, and copies loaded objects before it uses them.
 */
using System.Numerics;

namespace Sixfold.Engine.Tests;

public class ModelTests
{
    [Fact]
    public void A_model_used_as_template_has_its_parts_as_objects()
    {
        // "At" hangs the glove on the model's own arm. With the body at z 5 the arm is at (1, 1,
        // 5), the glove 1 further at z 6, and the square's far corner at (2, 2, 5).
        using var game = new PictureWorld(hasWindow: false, ("User.xml", """
            <Object name="User">
              <Use template="Body" position="0 0 5"><At name="Arm"><Object name="Glove" position="0 0 1"/></At></Use>
            </Object>
            """));
        var user = game.World.Content.Load<SceneObject>("User")!.Copy();
        var arm = user.FindDeep("Arm")!;
        Assert.Equal(new Vector3(1, 1, 5), arm.Transform.Position);
        Assert.Equal(new Vector3(1, 1, 6), user.FindDeep("Glove")!.Transform.Position);
        Assert.Equal(new Vector3(2, 2, 5), arm.Get<ModelRenderer>()!.Bounds.Max);
        Assert.Equal(["Paint", "Steel"], arm.Get<ModelRenderer>()!.MaterialSlots);
    }

    [Fact]
    public void What_a_model_hides_waits_to_be_shown()
    {
        using var game = new PictureWorld(hasWindow: false);
        var body = game.World.Content.Load<SceneObject>("Body")!.Copy();
        Assert.False(body.FindDeep("Hat")!.IsActive);
        var whole = new SceneObject("Whole").Add<ModelRenderer>();
        whole.Model = game.World.Content.Load<Model>("Body");
        // The square on the arm reaches from 1 to 2. The hidden hat, 10 up, would make it 11 if it
        // counted.
        Assert.Equal(2, whole.Bounds.Max.Y);
    }

    [Fact]
    public void Materials_are_replaced_by_slot_for_one_object_alone()
    {
        using var game = new PictureWorld(hasWindow: false, ("Gold.xml", """<Material baseColor="#FFC940" metal="1"/>"""));
        var model = game.World.Content.Load<Model>("Body")!;
        var gold = game.World.Content.Load<Material>("Gold")!;
        var first = new SceneObject("First").Add<ModelRenderer>();
        first.Model = model;
        Assert.True(first.SetMaterial("Steel", gold));
        Assert.False(first.SetMaterial("Wood", gold));
        // The copy takes Gold in "Steel" along. What is then set on it must not reach the first.
        var second = first.Copy();
        second.SetMaterial("Paint", gold);
        Assert.Equal(["Paint", "Gold"], first.Materials.Select(m => m.Name));
        Assert.Equal(["Gold", "Gold"], second.Materials.Select(m => m.Name));

        var own = gold.OwnCopy();
        own.BaseColor = Color.Black;
        Assert.NotEqual(Color.Black, gold.BaseColor);
    }

    [Fact]
    [Provokes("Torn.glb")]
    public void A_broken_model_is_reported_once_and_something_stands_in_its_place()
    {
        using var game = new PictureWorld(hasWindow: false, ("Torn.glb", "glTF but no more"));
        for (var i = 0; i < 2; i++)
        {
            var renderer = new SceneObject("Torn").Add<ModelRenderer>();
            renderer.Model = game.World.Content.Load<Model>("Torn");
            Assert.True(renderer.Bounds.Radius > 0.1f);
        }
        Assert.Single(game.Errors, e => e.Contains("Torn.glb"));
    }
}
