namespace Sixfold.Engine;

/// <summary>What the graphics card is set to during one pass, so that only changes are sent.</summary>
internal unsafe struct DrawState(ShaderFeatures pass, QuadStream quads, bool keepsCoverage, int textureHalvings)
{
    private ShaderProgram? program;
    private Shader? shader;
    private ShaderFeatures features;
    private Material? material;
    private Finish? finish;
    private Mesh? mesh;
    private bool isDoubleSided, isMirrored, isTransparent, isAdditive;

    /// <param name="item">What to draw, or the first of its twins.</param>
    /// <param name="copies">The item and its twins.</param>
    /// <param name="sieve">If given, tells which triangles to draw.</param>
    /// <param name="number">The item's in the sieve.</param>
    public void Draw(in DrawItem item, int copies, TriangleSieve? sieve, int number)
    {
        if (program is null)
            Reset();
        Use(item.Material, item.Finish, (item.Features | pass) & ~item.Spared);
        if (isMirrored != item.Rows.IsMirrored)
        {
            isMirrored = item.Rows.IsMirrored;
            Gl.CullFace(isMirrored ? Gl.Front : Gl.Back);
        }
        if (item.Mesh is null)
        {
            mesh = null;
            quads.Draw(item.First, item.Count);
            return;
        }
        if (sieve is not null)
        {
            mesh = null;
            sieve.Draw(number);
            return;
        }
        if (mesh != item.Mesh)
        {
            mesh = item.Mesh;
            mesh.Bind();
        }
        var size = mesh.IndexSize;
        var type = size == 2 ? Gl.UnsignedShort : Gl.UnsignedInt;
        if (copies == 1)
            Gl.DrawElements(Gl.Triangles, item.Count, type, (void*)(item.First * size));
        else
            Gl.DrawElementsInstanced(Gl.Triangles, item.Count, type, (void*)(item.First * size), copies);
    }

    private static void Reset()
    {
        Gl.Enable(Gl.CullFaceTest);
        Gl.CullFace(Gl.Back);
        Gl.Disable(Gl.Blend);
        Gl.DepthMask(1);
    }

    private void Use(Material next, Finish? nextFinish, ShaderFeatures nextFeatures)
    {
        if (material == next && finish == nextFinish && features == nextFeatures)
            return;
        if (program is null || shader != next.ShaderOrLit || finish?.shader != nextFinish?.shader || features != nextFeatures)
        {
            (shader, features) = (next.ShaderOrLit, nextFeatures);
            program = (pass.HasFlag(ShaderFeatures.DepthOnly) ? Shader.Lit : shader).ProgramFor(features, nextFinish?.shader);
            program.Use();
        }
        (material, finish) = (next, nextFinish);
        if (isDoubleSided != next.IsDoubleSided)
        {
            isDoubleSided = next.IsDoubleSided;
            if (isDoubleSided)
                Gl.Disable(Gl.CullFaceTest);
            else
                Gl.Enable(Gl.CullFaceTest);
        }
        if (isTransparent != next.IsTransparent || isAdditive != next.IsAdditive)
            Blend(next.IsTransparent, next.IsAdditive);
        if (program.Material >= 0)
            fixed (float* values = next.Packed)
                Gl.Uniform4fv(program.Material, 5, values);
        if (next.Texture is { } texture)
        {
            Gl.ActiveTexture(Gl.Texture0);
            Gl.BindTexture(Gl.Texture2D, texture.Id);
            texture.SetDetail(textureHalvings);
        }
        if (pass.HasFlag(ShaderFeatures.DepthOnly))
            return;
        var unit = ShaderProgram.FirstOwnTexture;
        SendValues(shader!, next.Values, ref unit);
        if (finish?.shader is { } last)
            SendValues(last, finish.values, ref unit);
    }

    private void Blend(bool transparent, bool additive)
    {
        (isTransparent, isAdditive) = (transparent, additive);
        Gl.DepthMask((byte)(transparent ? 0 : 1));
        if (!transparent)
        {
            Gl.Disable(Gl.Blend);
            return;
        }
        Gl.Enable(Gl.Blend);
        // The picture's opacity says either what is covered or what glows; things one looks through treat the two apart.
        if (additive)
            Gl.BlendFuncSeparate(Gl.One, Gl.One, keepsCoverage ? Gl.Zero : Gl.One, Gl.One);
        else
            Gl.BlendFuncSeparate(Gl.One, Gl.OneMinusSrcAlpha, keepsCoverage ? Gl.One : Gl.Zero, Gl.OneMinusSrcAlpha);
    }

    private readonly void SendValues(Shader to, List<MaterialValue> from, ref int unit)
    {
        for (var i = 0; i < to.Values.Count; i++)
        {
            var value = to.Values[i];
            var given = Find(from, value.Name);
            if (value.Size == 0)
            {
                Gl.ActiveTexture(Gl.Texture0 + (uint)unit);
                Gl.BindTexture(Gl.Texture2D, (given?.texture ?? Texture.White).Id);
                program!.SetTexture(value.Name, unit++);
                continue;
            }
            var place = program!.Place(value.Name);
            var numbers = given?.numbers ?? value.Default;
            switch (value.Size)
            {
                case 1: Gl.Uniform1f(place, numbers.X); break;
                case 2: Gl.Uniform2f(place, numbers.X, numbers.Y); break;
                case 3: Gl.Uniform3f(place, numbers.X, numbers.Y, numbers.Z); break;
                default: Gl.Uniform4f(place, numbers.X, numbers.Y, numbers.Z, numbers.W); break;
            }
        }
    }

    private static MaterialValue? Find(List<MaterialValue> values, string name)
    {
        foreach (var value in values)
            if (value.name == name)
                return value;
        return null;
    }
}
