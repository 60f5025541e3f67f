using System.Numerics;

namespace Sixfold.Engine.Tests;

/// <summary>Looks at real pixels. One test at a time: a process has one window.</summary>
public class DrawingTests
{
    [DisplayFact]
    [Provokes("The shader Bad can't be used")]
    public void Cameras_draw_in_order_what_their_layers_hold_and_a_broken_shader_still_shows()
    {
        using var game = new PictureWorld(hasWindow: true, ("Bad.glsl", "void surface(inout Surface s) { s.color = nothing; }"), ("Bad.xml", """<Material shader="Bad"/>"""));
        var picture = game.World.Module<RenderModule>();
        var camera = new SceneObject("Eye").Add<Camera>();
        (camera.clear, camera.background) = (ClearMode.Color, new Color(0, 0, 1));
        Assert.Equal(new Color(0, 0, 1), game.Middle());
        Assert.Equal(0, picture.DrawCalls);

        var behind = AddBox(new Vector3(0, 0, 5), Color.White, 0);
        Assert.Equal(0, picture.DrawCalls);
        behind.Destroy();

        AddBox(new Vector3(0, 0, -3), new Color(0, 1, 0), 0);
        Assert.True(game.Middle() is { G: > 0.9f, R: < 0.1f, B: < 0.1f });

        // A second camera draws over the first, though its box lies behind the other's.
        AddBox(new Vector3(0, 0, -9), new Color(1, 0, 0), 1);
        camera.layerMask = 1;
        var hands = new SceneObject("Hands").Add<Camera>();
        (hands.clear, hands.layerMask, hands.Order) = (ClearMode.DepthOnly, 2, 1);
        Assert.True(game.Middle() is { R: > 0.9f, G: < 0.1f });
        hands.Enabled = false;

        var effects = camera.Owner.Add<CameraEffects>();
        effects.vignette = 0;
        effects.FadeGreyScale(1, 0.2f);
        game.Frames(4);
        var grey = game.Middle();
        Assert.True(Math.Abs(grey.R - grey.G) < 0.02f && Math.Abs(grey.G - grey.B) < 0.02f);
        effects.greyScale = 0;

        AddBox(new Vector3(0, 0, -2), Color.White, 0).Get<ModelRenderer>()!.SetAllMaterials(game.World.Content.Load<Material>("Bad"));
        Assert.True(game.Middle() is { G: < 0.5f });
        Assert.Single(game.Errors, e => e.Contains("shader Bad"));
    }

    [DisplayFact]
    public void What_flies_off_a_wall_close_before_the_eye_leaves_it_in_view()
    {
        using var game = new PictureWorld(hasWindow: true, ("Chip.xml", """
            <Object name="Chip">
              <ParticleSystem lifetime="100" speed="0" size="0.2" endColor="#FFFFFF"><bursts><B count="1"/></bursts></ParticleSystem>
            </Object>
            """));
        var camera = new SceneObject("Eye").Add<Camera>();
        (camera.clear, camera.background) = (ClearMode.Color, new Color(0, 0, 0));
        var chip = game.World.Content.Load<SceneObject>("Chip")!.Copy();
        chip.Transform.Position = new Vector3(0, 0, -0.5f);
        var whole = Seen();

        chip.Get<ParticleSystem>()!.clearance = 1.5f;
        Assert.InRange(Seen(), 1, whole / 4);
        chip.Get<ParticleSystem>()!.clearance = 0.4f;
        Assert.Equal(whole, Seen());

        int Seen()
        {
            using var picture = game.Picture();
            return picture.Pixels.Count(static pixel => pixel.Red > 20);
        }
    }

    [DisplayFact]
    public void Smoke_never_leaps_before_the_fire_that_it_comes_from()
    {
        using var game = new PictureWorld(hasWindow: true, ("Puff.xml", """<Material isTransparent="true" isDoubleSided="true"/>"""), ("Blast.xml", """
            <Object name="Blast">
              <Object position="0 0 -4" rotation="0 180 0">
                <ParticleSystem material="Puff" lifetime="100" speed="2" angle="0" color="#FF0000" endColor="#FF0000"><bursts><B count="1"/></bursts></ParticleSystem>
              </Object>
              <Object position="0 0 -3">
                <ParticleSystem material="Puff" lifetime="100" speed="0" color="#00FF00" endColor="#00FF00"><bursts><B count="1"/></bursts></ParticleSystem>
              </Object>
            </Object>
            """));
        new SceneObject("Eye").Add<Camera>();
        var smoke = game.World.Content.Load<SceneObject>("Blast")!.Copy().GetInChildren<ParticleSystem>()!;
        while (smoke.Bounds.Center.Z < -2.8f)
            game.Frames(1);
        var seen = game.Middle();
        Assert.True(seen.G > seen.R, $"{seen}");
    }

    [DisplayFact]
    public void What_stands_behind_a_wall_costs_nothing_without_a_graphics_card_and_shows_in_the_frame_that_opens_the_view()
    {
        using var game = new PictureWorld(hasWindow: true);
        var picture = game.World.Module<RenderModule>();
        (picture.Options.ShaderDetail, picture.Options.HasLiveLight) = (Detail.Medium, false);
        var eye = new SceneObject("Eye").Add<Camera>();
        var wall = AddBox(new Vector3(0, 0, -3), new Color(0, 1, 0), 0);
        wall.Transform.LocalScale = new Vector3(3, 3, 1);
        AddBox(new Vector3(0, 0, -9), new Color(1, 0, 0), 0);
        foreach (var scale in new[] { 1, 0.5f })
        {
            picture.Options.RenderScale = scale;
            Assert.True(game.Middle() is { G: > 0.9f, R: < 0.1f });
            Assert.Equal(RenderModule.HasGraphicsCard ? 2 : 1, picture.DrawCalls);
            game.World.StartRoutine(InNextFrame(() => wall.SetActive(false)));
            Assert.True(game.Middle() is { R: > 0.9f, G: < 0.1f });
            wall.SetActive(true);
            Assert.True(game.Middle() is { G: > 0.9f, R: < 0.1f });
            game.World.StartRoutine(InNextFrame(() => eye.Transform.SetPlace(new Vector3(0, 0, -15), Angles.ToRotation(new Vector3(0, 180, 0)))));
            Assert.True(game.Middle() is { R: > 0.9f, G: < 0.1f });
            eye.Transform.SetPlace(Vector3.Zero, Quaternion.Identity);
        }
    }

    [DisplayFact]
    public void It_is_known_how_long_drawing_itself_takes()
    {
        using var game = new PictureWorld(hasWindow: true);
        AddBox(new Vector3(0, 0, -3), new Color(0, 1, 0), 0);
        new SceneObject("Eye").Add<Camera>();
        var clock = System.Diagnostics.Stopwatch.StartNew();
        for (var frames = 0; game.World.Module<RenderModule>().CardSeconds == 0 && frames < 1000; frames++)
            game.Frames(1);
        Assert.InRange(game.World.Module<RenderModule>().CardSeconds, 1e-6f, (float)clock.Elapsed.TotalSeconds);
    }

    [DisplayFact]
    public void A_surface_of_triangles_smaller_than_pixels_has_no_holes()
    {
        using var game = new PictureWorld(hasWindow: true);
        var options = game.World.Module<RenderModule>().Options;
        (options.ShaderDetail, options.HasLiveLight) = (Detail.Medium, false);
        var eye = new SceneObject("Eye").Add<Camera>();
        (eye.clear, eye.background) = (ClearMode.Color, new Color(1, 0, 0));
        var faults = new List<string>();
        foreach (var (name, turn, scale, isDoubleSided, opacity) in new[]
        {
            ("plain", 0f, new Vector3(1), false, 1f), ("from before the eye to behind it", -45, new Vector3(1), false, 1), ("mirrored", 0, new Vector3(-1, 1, 1), false, 1),
            ("from behind", 180, new Vector3(1), true, 1), ("in the wind", 0, new Vector3(1), false, 0.5f),
        })
        {
            var surface = AddCloth(new Vector3(0, 0, -2), turn, scale, isDoubleSided, opacity);
            if (Holes(game) is > 0 and var holes)
                faults.Add($"{name}: {holes}");
            surface.Destroy();
        }
        Assert.Empty(faults);
    }

    [DisplayFact]
    public void What_a_wall_hid_of_a_surface_is_there_in_the_frame_that_opens_the_view()
    {
        using var game = new PictureWorld(hasWindow: true);
        var options = game.World.Module<RenderModule>().Options;
        (options.ShaderDetail, options.HasLiveLight) = (Detail.Medium, false);
        var eye = new SceneObject("Eye").Add<Camera>();
        AddBox(new Vector3(0, 0, -40), new Color(1, 0, 0), 0).Transform.LocalScale = new Vector3(90, 90, 1);
        AddCloth(new Vector3(0, 0, -4), 0, Vector3.One, isDoubleSided: false, opacity: 1);
        var wall = AddBox(new Vector3(0, 0, -2), new Color(0, 0, 1), 0);
        Assert.Equal(0, Holes(game));
        game.World.StartRoutine(InNextFrame(() => wall.SetActive(false)));
        Assert.Equal(0, Holes(game));
        wall.SetActive(true);
        Assert.Equal(0, Holes(game));
        game.World.StartRoutine(InNextFrame(() => eye.Transform.SetPlace(new Vector3(1.5f, 0, 0), Angles.ToRotation(new Vector3(0, 20, 0)))));
        Assert.Equal(0, Holes(game));
    }

    [DisplayFact]
    public void What_lies_flat_on_a_thing_stays_before_it_from_afar()
    {
        using var game = new PictureWorld(hasWindow: true);
        new SceneObject("Eye").Add<Camera>();
        var sign = new SceneObject("Sign").Add<ModelRenderer>();
        sign.Model = game.World.Content.Load<Model>("Sign");
        sign.Transform.Position = new Vector3(0, 0, -5);
        var (red, green) = (new Material { BaseColor = new Color(1, 0, 0), Shader = Shader.Unlit }, new Material { BaseColor = new Color(0, 1, 0), Shader = Shader.Unlit });
        // Whichever is drawn first.
        foreach (var (front, back) in new[] { (red, green), (green, red) })
        {
            sign.SetMaterial("Front", front);
            sign.SetMaterial("Back", back);
            Assert.Equal(front.BaseColor, game.Middle());
        }
    }

    [DisplayFact]
    public void What_left_a_preview_leaves_no_trace_in_it()
    {
        using var game = new PictureWorld(hasWindow: true);
        var camera = new SceneObject("Eye").Add<Camera>();
        (camera.clear, camera.background, camera.target) = (ClearMode.Color, Color.Clear, new RenderTexture(64, 64));
        var box = AddBox(new Vector3(0, 0, -3), new Color(0, 1, 0), 0);
        var canvas = Canvas.Make("Screen");
        canvas.Owner.Add<Image>().Color = new Color(0, 0, 1);
        new SceneObject("Picture", canvas.Transform).Add<RawImage>().Picture = camera.target;
        Assert.True(game.Middle() is { G: > 0.9f, B: < 0.1f });
        box.Destroy();
        Assert.Equal(new Color(0, 0, 1), game.Middle());
    }

    [DisplayFact]
    [Provokes("The graphics card has no picture of 1000000 x 1")]
    public void What_a_graphics_card_refuses_to_draw_leaves_the_interface_there()
    {
        using var game = new PictureWorld(hasWindow: true);
        var eye = new SceneObject("Eye").Add<Camera>();
        eye.target = new RenderTexture(1_000_000, 1);
        var seen = Canvas.Make("Seen");
        seen.Owner.Add<Image>();
        seen.Camera = eye;
        var ground = Canvas.Make("Screen").Owner.Add<Image>();
        ground.Color = new Color(0, 0, 1);
        Assert.Equal(ground.Color, game.Middle());
        var errors = game.Errors.Count;
        game.Frames(3);
        Assert.Equal(errors, game.Errors.Count);
    }

    [DisplayFact]
    [Provokes("Camera on Hands")]
    public void Hands_that_can_not_be_drawn_leave_the_world_behind_them_there()
    {
        using var game = new PictureWorld(hasWindow: true);
        new SceneObject("Eye").Add<Camera>().layerMask = 1;
        AddBox(new Vector3(0, 0, -3), new Color(0, 1, 0), 0);
        var hands = new SceneObject("Hands").Add<Camera>();
        (hands.clear, hands.Order, hands.near) = (ClearMode.DepthOnly, 1, 0);
        Assert.True(game.Middle() is { G: > 0.9f, B: < 0.1f });
    }

    [DisplayFact]
    public void A_mark_stays_on_its_wall_until_its_time_is_up_or_a_newer_one_needs_its_place()
    {
        using var game = new PictureWorld(hasWindow: true);
        new SceneObject("Eye").Add<Camera>();
        AddBox(new Vector3(0, 0, -3), new Color(0, 1, 0), 0);
        var marks = new SceneObject("Marks").Add<SurfaceMarks>();
        (marks.most, marks.lifetime) = (1, 5);
        var wall = new Vector3(0, 0, -2.4f);

        marks.Add(wall, Vector3.UnitZ, 1, 30);
        Assert.True(game.Middle() is { R: > 0.9f });
        marks.Add(wall + new Vector3(9, 0, 0), Vector3.UnitZ, 1, 30);
        Assert.True(game.Middle() is { R: < 0.1f });
        marks.Add(wall, Vector3.UnitZ, 1, 30);
        Assert.True(game.Middle() is { R: > 0.9f });
        game.Frames(50);
        Assert.True(game.Middle() is { R: < 0.1f });
    }

    [DisplayFact]
    public void A_mark_lies_above_its_ground_but_is_seen_in_its_place_however_flat_the_view()
    {
        using var game = new PictureWorld(hasWindow: true);
        var eye = new SceneObject("Eye").Add<Camera>();
        var ground = new Vector3(0, -0.3f, -3);
        eye.Transform.LookAt(ground);
        var marks = new SceneObject("Marks").Add<SurfaceMarks>();
        marks.lift = 0.1f;

        marks.Add(ground, Vector3.UnitY, 0.6f, 0);
        Assert.True(game.Middle() is { R: > 0.9f });
    }

    [DisplayFact]
    public void A_texture_of_any_size_shows_its_mean_when_it_is_tiny()
    {
        using var game = new PictureWorld(hasWindow: true);
        var image = new SceneObject("Picture", Canvas.Make("Screen").Transform).Add<RawImage>();
        image.Rect.SetSize(new Vector2(600));
        image.Part = new Vector4(0, 0, 1000, 1000);
        foreach (var (width, height) in ((int, int)[])[(8, 8), (6, 3), (2, 5)])
        {
            var pixels = Enumerable.Range(0, width * height).SelectMany(static i => (byte[])[0, (byte)(i % 2 * 200), 0, 255]);
            image.Picture = new Texture(width, height, [.. pixels]);
            Assert.Equal(100 / 255f, game.Middle().G, 0.02f);
        }
    }

    [DisplayFact]
    public void A_plainer_shading_takes_the_shine_from_metal_but_not_from_a_surface_of_its_own()
    {
        using var game = new PictureWorld(hasWindow: true, ("Paint.glsl", "void surface(inout Surface s) { }"), ("Paint.xml", """<Material shader="Paint" metal="1" roughness="0.1"/>"""), ("Plain.xml", """<Material metal="1" roughness="0.1"/>"""));
        new SceneObject("Eye").Add<Camera>();
        var box = AddBox(new Vector3(0, 0, -3), Color.White, 0).Get<ModelRenderer>()!;
        Assert.NotEqual(Seen("Plain", Detail.High), Seen("Plain", Detail.Lowest));
        Assert.Equal(Seen("Paint", Detail.High), Seen("Paint", Detail.Lowest));

        Color Seen(string material, Detail shading)
        {
            box.SetAllMaterials(game.World.Content.Load<Material>(material));
            box.shading = shading;
            return game.Middle();
        }
    }

    [DisplayFact]
    public void What_a_driver_refuses_of_the_finest_light_leaves_a_surface_its_colour()
    {
        using var game = new PictureWorld(hasWindow: true,
            ("Fine.glsl", "#ifdef SHINE\n#error Not here\n#endif\nvoid surface(inout Surface s) { s.color = vec3(0.0, 0.0, 1.0); }"), ("Fine.xml", """<Material shader="Fine"/>"""));
        new SceneObject("Eye").Add<Camera>();
        AddBox(new Vector3(0, 0, -3), Color.White, 0).Get<ModelRenderer>()!.MainMaterial = game.World.Content.Load<Material>("Fine");
        Assert.True(game.Middle() is { B: > 0.5f, R: < 0.3f });
    }

    [DisplayFact]
    [Provokes("The shader Torn can't be used")]
    public void A_finish_has_the_last_word_on_any_surface_and_its_light_and_a_broken_one_none()
    {
        using var game = new PictureWorld(hasWindow: true,
            ("Blue.glsl", "void surface(inout Surface s) { s.color = vec3(0.0, 0.0, 1.0); }"), ("Blue.xml", """<Material shader="Blue"/>"""),
            ("Ember.glsl", "uniform float red;\nvoid finishSurface(inout Surface s) { s.color *= 0.0; }\nvoid finishLight(inout Surface s, inout vec3 light) { light.r += red; }"),
            ("Ember.xml", """<Finish shader="Ember"><values><Value name="red" numbers="1"/></values></Finish>"""),
            ("Torn.glsl", "void finishSurface() { }"), ("Torn.xml", """<Finish shader="Torn"/>"""));
        new SceneObject("Eye").Add<Camera>();
        var box = AddBox(new Vector3(0, 0, -3), Color.White, 0).Get<ModelRenderer>()!;
        box.MainMaterial = game.World.Content.Load<Material>("Blue");
        var plain = game.Middle();
        Assert.True(plain.B > 2 * plain.R);
        box.finish = game.World.Content.Load<Finish>("Ember");
        Assert.True(game.Middle() is { R: > 0.5f, B: < 0.3f });
        box.finish = game.World.Content.Load<Finish>("Torn");
        Assert.Equal(plain, game.Middle());
    }

    [DisplayFact]
    public void A_model_on_the_interface_is_a_picture_among_others()
    {
        using var game = new PictureWorld(hasWindow: true);
        var canvas = Canvas.Make("Screen");
        var eye = new SceneObject("Eye").Add<Camera>();
        (eye.far, eye.Transform.Position) = (2000, canvas.Transform.Position with { Z = 1000 });
        var ground = canvas.Owner.Add<Image>();
        ground.Color = new Color(0, 0, 1);
        var view = new SceneObject("Model", canvas.Transform).Add<ModelView>();
        var box = AddBox(Vector3.Zero, new Color(0, 1, 0), 0);
        box.Transform.SetParent(view.Transform, keepWorldPlace: false);
        box.Transform.LocalScale = new Vector3(400);
        view.Rect.SetSize(new Vector2(600));
        Assert.True(game.Middle() is { G: > 0.9f, B: < 0.1f });

        var above = new SceneObject("Above", canvas.Transform).Add<Image>();
        above.Color = new Color(1, 0, 0);
        Assert.Equal(above.Color, game.Middle());
        above.Enabled = false;

        // Cameras that look into the world see nothing of it, and markers go on following the one that they follow.
        Assert.Same(eye, Camera.Main);
        canvas.Owner.Add<CanvasGroup>().Alpha = 0;
        Assert.True(game.Middle().G < 0.9f);
    }

    /// <summary>Larger ones are drawn in several strips, and pictures of pixels stretched.</summary>
    [DisplayFact]
    public void A_sprite_shows_each_of_its_parts_in_its_place_at_any_size()
    {
        const int rows = 8;
        var lines = string.Concat(Enumerable.Range(0, rows).Select(static row => $"<rect y='{row}' width='8' height='1' fill='rgb({row * 32},0,0)'/>"));
        using var game = new PictureWorld(hasWindow: true, ("Rows.svg", $"<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 8 8'>{lines}</svg>"));
        using var drawn = new SkiaSharp.SKBitmap(rows, rows);
        for (var row = 0; row < rows; row++)
            for (var x = 0; x < rows; x++)
                drawn.SetPixel(x, row, new SkiaSharp.SKColor((byte)(row * 32), 0, 0));
        using var encoded = drawn.Encode(SkiaSharp.SKEncodedImageFormat.Png, 100);

        var image = new SceneObject("Picture", Canvas.Make("Screen").Transform).Add<Image>();
        var height = 20 * game.World.Module<CameraModule>().ScreenSize.Y;
        image.Rect.SetSize(new Vector2(height));
        foreach (var sprite in (Sprite[])[game.World.Content.Load<Sprite>("Rows")!, Sprite.FromBytes(encoded.ToArray())!])
            for (var row = 0; row < rows; row++)
            {
                image.Sprite = sprite;
                image.Rect.AnchoredPosition = new Vector2(0, ((row + 0.5f) / rows - 0.5f) * height);
                Assert.Equal(row * 32 / 255f, game.Middle().R, 0.01f);
            }
    }

    [DisplayFact]
    public void Two_tones_of_a_wide_gradient_run_into_each_other()
    {
        using var game = new PictureWorld(hasWindow: true);
        using var drawn = new SkiaSharp.SKBitmap(4, 4);
        for (var i = 0; i < 16; i++)
            drawn.SetPixel(i % 4, i / 4, i % 4 < 2 ? new SkiaSharp.SKColor(40, 40, 40) : new SkiaSharp.SKColor(42, 42, 42));
        using var encoded = drawn.Encode(SkiaSharp.SKEncodedImageFormat.Png, 100);
        var image = Canvas.Make("Screen").Owner.Add<Image>();
        (image.Sprite, image.Color) = (Sprite.FromBytes(encoded.ToArray()), new Color(0.5f, 0.5f, 0.5f));

        using var picture = game.Picture();
        // Between the two, which stand for 20 and 21 here.
        var tones = Enumerable.Range(picture.Height * 3 / 8, picture.Height / 4).Select(y => (int)picture.GetPixel(picture.Width / 2, y).Red);
        Assert.Equal([20, 21], tones.Distinct().Order());
    }

    [DisplayFact]
    public void The_world_is_drawn_unless_the_interface_covers_it_whole()
    {
        using var game = new PictureWorld(hasWindow: true);
        var picture = game.World.Module<RenderModule>();
        new SceneObject("Eye").Add<Camera>();
        AddBox(new Vector3(0, 0, -3), new Color(0, 1, 0), 0);
        var ground = Canvas.Make("Screen").Owner.Add<Image>();
        (ground.isOpaque, ground.Color) = (true, new Color(0, 0, 1));
        Assert.Equal(ground.Color, game.Middle());
        Assert.Equal(0, picture.DrawCalls);

        ground.Color = ground.Color.WithAlpha(0.5f);
        Assert.True(game.Middle() is { G: > 0.4f, B: > 0.4f });
        ground.Color = ground.Color.WithAlpha(1);
        ground.Rect.SetSize(new Vector2(600));
        game.Frames(2);
        Assert.NotEqual(0, picture.DrawCalls);
    }

    [DisplayFact]
    public void A_body_darkens_the_ground_with_and_without_shadows_that_move()
    {
        using var game = new PictureWorld(hasWindow: true, ("Layers.txt", "Default\nFloor"));
        var options = game.World.Module<RenderModule>().Options;
        var camera = new SceneObject("Eye").Add<Camera>();
        camera.Transform.SetPlace(new Vector3(0, 3, 0), Angles.ToRotation(new Vector3(-90, 0, 0)));
        var floor = AddBox(new Vector3(0, -0.5f, 0), Color.White, 1);
        floor.Add<BoxCollider>();
        var body = new SceneObject("Body");
        new SceneObject("Hips", body.Transform).Transform.Position = new Vector3(0, 0.3f, 0);
        options.HasLiveLight = false;
        var plain = game.Middle().G;

        body.SetActive(false);
        var shadow = body.Add<GroundShadow>();
        (shadow.parts, shadow.layers) = (["Hips"], ["Floor"]);
        body.SetActive(true);
        Assert.InRange(game.Middle().G, 0.1f, plain * 0.8f);

        options.HasLiveLight = true;
        Assert.InRange(game.Middle().G, 0.1f, plain * 0.9f);

        // Trunk and feet of who stands lie over each other, and still no hole gapes below.
        body.SetActive(false);
        shadow.parts = ["Hips", "Hips", "Hips", "Hips"];
        body.SetActive(true);
        Assert.InRange(game.Middle().G, plain * 0.35f, plain * 0.8f);
    }

    [DisplayFact]
    public void Without_live_light_still_things_keep_their_shadows()
    {
        using var game = new PictureWorld(hasWindow: true);
        game.World.Module<RenderModule>().Options.HasLiveLight = false;
        var camera = new SceneObject("Eye").Add<Camera>();
        camera.Transform.SetPlace(new Vector3(0, 3, 0), Angles.ToRotation(new Vector3(-90, 0, 0)));
        var sun = new SceneObject("Sun").Add<SceneLight>();
        sun.Transform.LookAt(new Vector3(-1, -1, 0));
        AddBox(new Vector3(0, -0.5f, 0), Color.White, 0).Get<ModelRenderer>()!.MainMaterial = new Material();
        var roof = AddBox(new Vector3(2, 2, 0), Color.White, 0);
        var shaded = game.Middle().R;

        // Another reach has them drawn anew.
        roof.SetActive(false);
        sun.stillShadowReach = 20;
        Assert.InRange(shaded, 0.05f, game.Middle().R * 0.85f);
    }

    private static SceneObject AddBox(Vector3 place, Color color, int layer)
    {
        var box = new SceneObject("Box") { Layer = layer };
        box.Transform.Position = place;
        box.Add<ModelRenderer>().Model = Model.FromMesh(Shapes.Box(Vector3.One), new Material { BaseColor = color, Shader = Shader.Unlit });
        return box;
    }

    private static System.Collections.IEnumerator InNextFrame(Action action)
    {
        yield return null;
        action();
    }

    /// <summary>Pixels of the next frame through which the red behind all shows.</summary>
    private static int Holes(PictureWorld game)
    {
        using var picture = game.Picture();
        return picture.Pixels.Count(static pixel => pixel.Red > 60);
    }

    private static SceneObject AddCloth(Vector3 place, float turn, Vector3 scale, bool isDoubleSided, float opacity)
    {
        var surface = new SceneObject("Cloth");
        surface.Transform.SetPlace(place, Angles.ToRotation(new Vector3(turn, 0, 0)));
        surface.Transform.LocalScale = scale;
        surface.Add<ModelRenderer>().Model = Model.FromMesh(Cloth(opacity),
            new Material { BaseColor = new Color(0, 1, 0), Shader = Shader.Unlit, IsDoubleSided = isDoubleSided });
        return surface;
    }

    /// <summary>Sixteen metres high and wide, with folds that reach half a metre towards who looks along -z.</summary>
    private static Mesh Cloth(float opacity)
    {
        const int side = 240;
        var corners = new Vector3[(side + 1) * (side + 1)];
        var indices = new List<int>();
        for (var i = 0; i < corners.Length; i++)
        {
            var (x, y) = (i % (side + 1), i / (side + 1));
            corners[i] = new Vector3(x * 16f / side - 8, y * 16f / side - 8, 0.25f + 0.25f * MathF.Sin(x * 0.2f) * MathF.Cos(y * 0.13f));
            if (x < side && y < side)
                indices.AddRange([i, i + 1, i + side + 2, i, i + side + 2, i + side + 1]);
        }
        return Mesh.Create("Cloth", corners, [.. indices], Array.ConvertAll(corners, static _ => Vector3.UnitZ), colors: Array.ConvertAll(corners, _ => new Vector4(1, 1, 1, opacity)));
    }
}
