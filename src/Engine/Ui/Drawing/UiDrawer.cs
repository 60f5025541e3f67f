using System.Numerics;
using Raylib_cs;

namespace Sixfold.Engine;

/// <summary>
/// Draws canvases with few calls: pictures and letters lie in shared textures and masks travel with the corners, so only
/// another texture or material begins a new one.
/// </summary>
internal sealed class UiDrawer : IDisposable
{
    /// <summary>Corners are counted in 16 bits.</summary>
    private const int MaxQuads = 16_384;

    private readonly World world;
    private readonly Atlas atlas = new();
    private readonly MeshBuilder builder;
    private readonly UiVertex[] vertices = new UiVertex[MaxQuads * 4];
    private readonly List<Batch> batches = [];
    private readonly Vector4[] clipBoxes = new Vector4[UiShader.MaxClips];
    private readonly Vector4[] clipRounds = new Vector4[UiShader.MaxClips];
    private readonly Vector2[] clipEdges = new Vector2[UiShader.MaxClips];
    private readonly int[] clipSlots = new int[1024];
    private readonly Dictionary<(string Effect, bool IsMixed, bool IsSoft), UiShader> shaders = [];
    private readonly uint vertexArray;
    private readonly uint vertexBuffer;
    private readonly uint indexBuffer;
    private int vertexCount;
    private int clipCount;
    private Matrix4x4 toScreen;

    public UiDrawer(World world)
    {
        this.world = world;
        builder = new MeshBuilder(atlas);
        (vertexArray, vertexBuffer, indexBuffer) = MakeBuffers();
    }

    /// <summary>Draw calls since it was last set to 0.</summary>
    public int BatchCount { get; set; }

    /// <param name="seenBy">Null draws over the whole screen.</param>
    public void Draw(List<CanvasLayer> layers, Camera? seenBy, int width)
    {
        // When the atlas runs full on the way, everything is built once more into an empty one.
        atlas.StartOver();
        Build(layers, seenBy, width);
        if (atlas.StartOver())
            Build(layers, seenBy, width);

        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        if (shaders.Count == 0)
            Prepare();
        foreach (var layer in layers)
        {
            if (layer.SeenBy != seenBy || layer.Items.Count == 0)
                continue;
            toScreen = ToScreen(layer, seenBy);
            Collect(layer);
            Submit();
        }
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableShader();
        Rlgl.ActiveTextureSlot(0);
    }

    public void Dispose()
    {
        foreach (var shader in shaders.Values.Distinct())
            shader.Dispose();
        Rlgl.UnloadVertexArray(vertexArray);
        Rlgl.UnloadVertexBuffer(vertexBuffer);
        Rlgl.UnloadVertexBuffer(indexBuffer);
        atlas.Dispose();
    }

    /// <summary>
    /// Draws nothing with each plain program. Drivers finish one when it is first drawn with, which may take longer than a frame,
    /// and that mustn't happen when a screen opens.
    /// </summary>
    private unsafe void Prepare()
    {
        toScreen = Matrix4x4.Identity;
        fixed (UiVertex* data = vertices)
            Rlgl.UpdateVertexBuffer(vertexBuffer, data, 4 * UiVertex.Size, 0);
        foreach (var isSoft in (bool[])[false, true])
            foreach (var pages in (int[])[1, 3])
                DrawBatch(new Batch(0, 0, pages, null, isSoft), 4);
        Rlgl.DisableVertexArray();
    }

    private void Build(List<CanvasLayer> layers, Camera? seenBy, int width)
    {
        foreach (var layer in layers)
        {
            if (layer.SeenBy != seenBy)
                continue;
            builder.MeetsPixels = !layer.Root.IsInWorld;
            builder.CanvasScale = layer.Root.IsInWorld ? PixelsPerUnit(layer.Root, seenBy) : width / world.Module<CameraModule>().ScreenSize.X;
            if (layer.Root.IsInWorld && Matrix4x4.Invert(layer.Root.Transform.WorldMatrix, out var fromWorld))
                builder.FromWorld = fromWorld;
            foreach (var item in layer.Items)
                if (item.Alpha > 0 && item.Graphic.Color.A > 0)
                    item.Graphic.Mesh.Update(item.Graphic, builder);
        }
        atlas.Finish();
    }

    /// <summary>In steps, so that letters on a canvas that comes nearer aren't drawn anew each frame.</summary>
    private float PixelsPerUnit(Canvas canvas, Camera? camera)
    {
        if (camera is null)
            return 1;
        var at = canvas.Transform.Position;
        var scale = canvas.Transform.WorldScale.X;
        var right = camera.WorldToScreen(at + camera.Transform.Right * scale) - camera.WorldToScreen(at);
        var pixels = new Vector2(right.X, right.Y).Length() * world.Module<CameraModule>().PixelScale;
        return Math.Clamp(MathF.Pow(2, MathF.Ceiling(MathF.Log2(Math.Max(0.01f, pixels)) * 2) / 2), 0.25f, 4);
    }

    private Matrix4x4 ToScreen(CanvasLayer layer, Camera? seenBy)
    {
        if (layer.Root.IsInWorld && seenBy is not null)
            return layer.Root.Transform.WorldMatrix * seenBy.View * seenBy.Projection;
        var size = world.Module<CameraModule>().ScreenSize;
        // Depth is flattened: a card that turns must not be cut by the screen's plane.
        return new Matrix4x4(2 / size.X, 0, 0, 0, 0, 2 / size.Y, 0, 0, 0, 0, 0, 0, -1, -1, 0, 1);
    }

    private void Collect(CanvasLayer layer)
    {
        Array.Fill(clipSlots, -1);
        ResetClips(layer);
        foreach (var item in layer.Items)
        {
            var mesh = item.Graphic.Mesh;
            var opacity = item.Alpha;
            if (opacity <= 0 || item.Graphic.Color.A <= 0 || mesh.Count == 0)
                continue;
            if (vertexCount + mesh.Count > vertices.Length || SlotOf(layer, item.Clip) < 0)
            {
                Submit();
                Array.Fill(clipSlots, -1);
                ResetClips(layer);
            }
            BeginBatch(mesh, item.Graphic.Material, mesh.HasWideGradient || layer.Clips[item.Clip].IsSoft);
            var slot = (byte)SlotOf(layer, item.Clip);
            var count = Math.Min(mesh.Count, vertices.Length - vertexCount);
            var to = vertices.AsSpan(vertexCount, count);
            mesh.Vertices.AsSpan(0, count).CopyTo(to);
            if (slot != 0 || opacity < 1)
                foreach (ref var vertex in to)
                {
                    vertex.Clip = slot;
                    vertex.A = (byte)(vertex.A * opacity + 0.5f);
                }
            if (item.IsDead)
                Pale(to);
            if (item.Squeeze != 0)
                Squeeze(to, layer.Squeezes[item.Squeeze]);
            vertexCount += count;
        }
    }

    /// <summary>Takes most of the colour out.</summary>
    private static void Pale(Span<UiVertex> corners)
    {
        foreach (ref var corner in corners)
        {
            var gray = (corner.R * 77 + corner.G * 151 + corner.B * 28) >> 8;
            corner.R = (byte)((corner.R + 4 * gray) / 5);
            corner.G = (byte)((corner.G + 4 * gray) / 5);
            corner.B = (byte)((corner.B + 4 * gray) / 5);
        }
    }

    /// <summary>Draws corners nearer to a middle (x, y) by a factor (z).</summary>
    private static void Squeeze(Span<UiVertex> corners, Vector3 by)
    {
        var middle = new Vector2(by.X, by.Y);
        foreach (ref var corner in corners)
        {
            var place = middle + (new Vector2(corner.Position.X, corner.Position.Y) - middle) * by.Z;
            corner.Position = new Vector3(place, corner.Position.Z);
        }
    }

    private void ResetClips(CanvasLayer layer)
    {
        clipCount = 0;
        SlotOf(layer, 0);
    }

    /// <summary>Place of a mask's area among those of this draw call; -1 when there are too many.</summary>
    private int SlotOf(CanvasLayer layer, int clip)
    {
        if (clip >= clipSlots.Length)
            return 0;
        if (clipSlots[clip] >= 0)
            return clipSlots[clip];
        if (clipCount == UiShader.MaxClips)
            return -1;
        var area = layer.Clips[clip];
        clipBoxes[clipCount] = area.Box;
        clipRounds[clipCount] = area.Round;
        clipEdges[clipCount] = new Vector2(area.Radius, area.Softness);
        return clipSlots[clip] = clipCount++;
    }

    /// <summary>
    /// What reads from the same texture joins the last batch. Only a mesh that itself reads from several is drawn by the program
    /// that looks into all of them, which costs a software renderer as many times as much.
    /// </summary>
    private void BeginBatch(MeshCache mesh, UiMaterial? material, bool isSoft)
    {
        if (batches.Count > 0)
        {
            var last = batches[^1];
            if (last.Material == material && last.Pages == mesh.Pages && last.Texture == mesh.Texture)
            {
                batches[^1] = last with { IsSoft = last.IsSoft || isSoft };
                return;
            }
        }
        batches.Add(new Batch(vertexCount, mesh.Texture, mesh.Pages, material, isSoft));
    }

    private unsafe void Submit()
    {
        if (vertexCount > 0)
        {
            // New memory each time: the card may still read what was sent before.
            Gl.BindBuffer(Gl.ArrayBuffer, vertexBuffer);
            fixed (UiVertex* data = vertices)
                Gl.BufferData(Gl.ArrayBuffer, vertexCount * UiVertex.Size, data, Gl.StreamDraw);
            for (var i = 0; i < batches.Count; i++)
                DrawBatch(batches[i], i + 1 < batches.Count ? batches[i + 1].First : vertexCount);
            Rlgl.DisableVertexArray();
        }
        batches.Clear();
        vertexCount = 0;
    }

    private unsafe void DrawBatch(Batch batch, int end)
    {
        var shader = ShaderFor(batch.Material?.shader ?? "", !BitOperations.IsPow2(batch.Pages), batch.IsSoft);
        shader.Use();
        shader.SetMatrix(toScreen);
        shader.SetClips(clipBoxes.AsSpan(0, clipCount), clipRounds.AsSpan(0, clipCount), clipEdges.AsSpan(0, clipCount));
        if (shader.HasEffect)
        {
            shader.Set("seconds", Clock.PhaseOf(world.Clock.RealNow));
            foreach (var value in batch.Material!.values)
                shader.Set(value.name, value.value);
        }
        if (shader.IsMixed)
        {
            // None keeps what was drawn with before, which would count as another kind of texture.
            for (var i = 0; i < AtlasSpot.OwnTexture; i++)
                Bind(i, atlas.Pages[i < atlas.Pages.Count ? i : 0].Texture);
            Bind(AtlasSpot.OwnTexture, batch.Texture != 0 ? batch.Texture : atlas.Pages[0].Texture);
        }
        else
        {
            var page = BitOperations.TrailingZeroCount(batch.Pages);
            Bind(0, page < AtlasSpot.OwnTexture ? atlas.Pages[page].Texture : batch.Texture);
        }
        Rlgl.EnableVertexArray(vertexArray);
        Rlgl.DrawVertexArrayElements(batch.First / 4 * 6, (end - batch.First) / 4 * 6, null);
        BatchCount++;
    }

    private static void Bind(int slot, uint texture)
    {
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture);
    }

    /// <param name="effect">Path of its code; empty for the plain look, which also stands in for what doesn't compile.</param>
    private UiShader ShaderFor(string effect, bool isMixed, bool isSoft)
    {
        if (shaders.TryGetValue((effect, isMixed, isSoft), out var known))
            return known;
        if (effect.Length == 0)
            return shaders[("", isMixed, isSoft)] = new UiShader(null, isMixed, isSoft);
        var made = world.Content.Load<TextAsset>(effect) is { } code ? new UiShader(code.Text, isMixed, isSoft) : null;
        if (made is not { IsValid: true })
        {
            Log.Error($"The effect \"{effect}\" {(made is null ? "is not there" : "doesn't compile")}; what uses it shows plainly.");
            made = ShaderFor("", isMixed, isSoft);
        }
        return shaders[(effect, isMixed, isSoft)] = made;
    }

    private static unsafe (uint Array, uint Vertices, uint Indices) MakeBuffers()
    {
        const int floats = 0x1406;
        const int bytes = 0x1401;
        const int shorts = 0x1403;
        var array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        var buffer = Rlgl.LoadVertexBuffer(null, MaxQuads * 4 * UiVertex.Size, true);
        Attribute(0, 3, floats, false, 0);
        Attribute(1, 2, floats, false, 12);
        Attribute(2, 4, bytes, true, 20);
        Attribute(3, 2, shorts, true, 24);
        Attribute(4, 4, bytes, false, 28);
        var indices = new ushort[MaxQuads * 6];
        for (var i = 0; i < MaxQuads; i++)
        {
            ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
            for (var c = 0; c < 6; c++)
                indices[i * 6 + c] = (ushort)(i * 4 + corners[c]);
        }
        uint elements;
        fixed (ushort* data = indices)
            elements = Rlgl.LoadVertexBufferElement(data, indices.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
        return (array, buffer, elements);

        static void Attribute(uint place, int count, int type, bool isNormalised, int offset)
        {
            Rlgl.SetVertexAttribute(place, count, type, isNormalised, UiVertex.Size, offset);
            Rlgl.EnableVertexAttribute(place);
        }
    }

    private readonly record struct Batch(int First, uint Texture, int Pages, UiMaterial? Material, bool IsSoft);
}
