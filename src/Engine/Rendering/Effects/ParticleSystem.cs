using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Many small pictures that are born, fly and fade: sparks, smoke, dust. Systems below its object play along with it.
/// Where a field has two numbers, each particle takes one between them.
/// </summary>
public sealed class ParticleSystem : Renderer, IAnimated
{
    /// <summary>A soft spot of light when empty. Needs <see cref="Material.IsTransparent"/>.</summary>
    public Material? material;

    public bool playsOnEnable = true;

    public bool loops;

    /// <summary>Seconds in which particles are born.</summary>
    public float duration = 1;

    /// <summary>Births in a second.</summary>
    public float rate;

    public List<ParticleBurst> bursts = [];

    public int most = 200;

    /// <summary>Seconds.</summary>
    public Vector2 lifetime = new(1, 1);

    /// <summary>Metres a second.</summary>
    public Vector2 speed = new(1, 1);

    /// <summary>Metres.</summary>
    public Vector2 size = new(0.1f, 0.1f);

    /// <summary>Multiplies the size through a life.</summary>
    public Curve sizeOverLife = new(new Vector3(0, 1, 0));

    public Color color = Color.White;

    /// <summary>What the colour becomes through a life.</summary>
    public Color endColor = Color.White.WithAlpha(0);

    /// <summary>Degrees a second.</summary>
    public Vector2 spin;

    public ParticleShape shape;

    /// <summary>Degrees from the middle of a cone to its edge.</summary>
    public float angle = 20;

    /// <summary>Half the size of a ball or box, or of the opening of a cone, in metres.</summary>
    public Vector3 extent;

    /// <summary>The model particles cover, where the shape is a mesh; the nearest renderer's when empty.</summary>
    public Model? model;

    /// <summary>How much they fall: 1 as things do, below 0 they rise.</summary>
    public float gravity;

    /// <summary>Share of its speed that a particle loses in a second.</summary>
    public float drag;

    /// <summary>Draws them out along their way, in seconds of flight; 0 keeps them round.</summary>
    public float stretch;

    /// <summary>Metres from the eye within which they are drawn smaller and fainter the nearer they come, so that they don't hide what they fly off.</summary>
    public float clearance;

    /// <summary>They move along with the object.</summary>
    public bool followsObject;

    /// <summary>They lie across the object's forward, as a ring on the ground, instead of facing the camera.</summary>
    public bool liesFlat;

    private readonly Random random = new();
    private Particle[] particles = [];
    private int count;
    private float time, owed;
    private Bounds bounds;

    /// <summary>Particles are being born.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>Anything is still to be seen or to come, here or below.</summary>
    public bool IsAlive
    {
        get
        {
            if (IsPlaying || count > 0)
                return true;
            foreach (var child in Transform.ChildList)
                if (child.Owner.GetInChildren<ParticleSystem>() is { IsAlive: true })
                    return true;
            return false;
        }
    }

    public int Count => count;

    public override Bounds Bounds => count > 0 ? bounds : new Bounds(Transform.Position, Transform.Position);

    /// <summary>Begins anew; what flies goes on flying.</summary>
    public void Play(bool withChildren = true)
    {
        (IsPlaying, time, owed) = (true, 0, 0);
        if (withChildren)
            ForEachBelow(static s => s.Play(withChildren: false));
    }

    /// <summary>No more births; what flies ends by itself, or at once.</summary>
    public void Stop(bool withChildren = true, bool clears = false)
    {
        IsPlaying = false;
        if (clears)
            count = 0;
        if (!withChildren)
            return;
        if (clears)
            ForEachBelow(static s => s.Stop(withChildren: false, clears: true));
        else
            ForEachBelow(static s => s.Stop(withChildren: false));
    }

    /// <summary>Births at once, playing or not.</summary>
    public void Emit(int births)
    {
        if (particles.Length < most)
            Array.Resize(ref particles, most);
        var (wanted, scale) = (births, 1f);
        if (World.Module<RenderModule>().Options.EffectDetail == Detail.Lowest)
        {
            // Fewer cover as much.
            births = (births + 1) / 2;
            scale = MathF.Sqrt((float)wanted / Math.Max(1, births));
        }
        for (var i = 0; i < births && count < most; i++)
        {
            particles[count] = Born();
            particles[count++].Size *= scale;
        }
    }

    void IAnimated.Animate(float seconds)
    {
        if (IsPlaying)
            GiveBirth(seconds);
        if (count > 0)
            Fly(seconds);
    }

    internal override void Collect(DrawList list)
    {
        if (count == 0 || list.IsForShadows)
            return;
        var first = list.Quads.Count;
        var place = followsObject ? Transform.WorldMatrix : Matrix4x4.Identity;
        var (wide, high) = liesFlat ? (Transform.Right, Transform.Up) : (list.Right, list.Up);
        // Light the smoke mostly from above. If it faced the camera for its light, it would turn black in front of the sun.
        var lit = Vector3.Normalize(Vector3.Cross(list.Right, list.Up) + 2 * Vector3.UnitY);
        for (var i = 0; i < count; i++)
        {
            ref var particle = ref particles[i];
            var at = particle.Age / particle.Life;
            var center = Vector3.Transform(particle.Position, place);
            var distance = Vector3.Distance(center, list.Eye);
            var near = distance < clearance ? distance / clearance : 1;
            var half = particle.Size * sizeOverLife.Evaluate(at) / 2 * near;
            var (sin, cos) = MathF.SinCos(particle.Angle);
            var (right, up) = (wide * cos + high * sin, high * cos - wide * sin);
            var length = half;
            if (stretch > 0 && particle.Velocity.LengthSquared() > 1e-6f)
            {
                var way = Vector3.TransformNormal(particle.Velocity, place);
                up = Vector3.Normalize(way);
                var side = Vector3.Cross(up, center - list.Eye);
                right = side.LengthSquared() > 1e-8f ? Vector3.Normalize(side) : list.Right;
                length = half + way.Length() * stretch / 2 * near;
            }
            var tint = Color.Lerp(color, endColor, at);
            // From inside a cloud the near particles fade, or they would look like a wall before the camera.
            var open = Math.Clamp((distance / half - 0.6f) / 1.4f, 0, 1) * near;
            var shade = Vertex.PackLight(Material.Linear(tint.WithAlpha(tint.A * open)));
            (right, up) = (right * half, up * length);
            list.Quads.Add(center - right - up, center + right - up, center + right + up, center - right + up, lit, Vector2.Zero, Vector2.One, shade, shade);
        }
        // The middle of what flies wanders, and smoke would leap before the fire that it rises from.
        list.AddQuads(material ?? ParticleLook.Spot, first, Transform.Position);
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        World.Module<AnimationModule>().Add(this);
        if (playsOnEnable)
            Play(withChildren: false);
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        World.Module<AnimationModule>().Remove(this);
        Stop(withChildren: false, clears: true);
    }

    private void GiveBirth(float seconds)
    {
        var before = time;
        time += seconds;
        foreach (var burst in bursts)
            if (before <= burst.time && burst.time < time)
                Emit(burst.count);
        owed += rate * seconds;
        if (owed >= 1)
        {
            Emit((int)owed);
            owed -= (int)owed;
        }
        if (time < duration)
            return;
        if (loops)
            time = 0;
        else
            IsPlaying = false;
    }

    private void Fly(float seconds)
    {
        var fall = new Vector3(0, -9.81f * gravity * seconds, 0);
        var kept = MathF.Pow(Math.Clamp(1 - drag, 0, 1), seconds);
        var (min, max, widest) = (new Vector3(float.MaxValue), new Vector3(float.MinValue), 0f);
        for (var i = 0; i < count;)
        {
            ref var particle = ref particles[i];
            if (particle.IsNew)
            {
                // Its first picture is that of its birth: where frames are long, a flash would be over before it was ever seen.
                particle.IsNew = false;
            }
            else
            {
                particle.Age += seconds;
                if (particle.Age >= particle.Life)
                {
                    particle = particles[--count];
                    continue;
                }
                particle.Velocity = (particle.Velocity + fall) * kept;
                particle.Position += particle.Velocity * seconds;
                particle.Angle += particle.Spin * seconds;
            }
            (min, max) = (Vector3.Min(min, particle.Position), Vector3.Max(max, particle.Position));
            widest = Math.Max(widest, particle.Size + particle.Velocity.Length() * stretch);
            i++;
        }
        if (count == 0)
            return;
        bounds = new Bounds(min - new Vector3(widest), max + new Vector3(widest));
        if (followsObject)
            bounds = bounds.Through(Transform.WorldMatrix);
    }

    private Particle Born()
    {
        var (place, way) = Start();
        if (!followsObject)
        {
            place = Transform.ToWorld(place);
            way = Vector3.Transform(way, Transform.Rotation);
        }
        return new Particle
        {
            IsNew = true,
            Position = place,
            Velocity = way * Between(speed),
            Life = Math.Max(0.01f, Between(lifetime)),
            Size = Between(size),
            Angle = stretch > 0 ? 0 : random.NextSingle() * MathF.Tau,
            Spin = float.DegreesToRadians(Between(spin)),
        };
    }

    private (Vector3 Place, Vector3 Way) Start()
    {
        var inBox = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 2 - Vector3.One;
        switch (shape)
        {
            case ParticleShape.Ball:
                var way = inBox == Vector3.Zero ? Vector3.UnitY : Vector3.Normalize(inBox);
                return (way * extent * MathF.Cbrt(random.NextSingle()), way);
            case ParticleShape.Box:
                return (inBox * extent, -Vector3.UnitZ);
            case ParticleShape.Mesh when (model ?? Owner.GetInChildren<MeshRenderer>()?.Model ?? Transform.Parent?.Owner.GetInChildren<MeshRenderer>()?.Model) is { } covered:
                return OnModel(covered);
            default:
                var turn = random.NextSingle() * MathF.Tau;
                var lean = float.DegreesToRadians(angle) * MathF.Sqrt(random.NextSingle());
                var (sin, cos) = MathF.SinCos(turn);
                return (new Vector3(cos, sin, 0) * extent * random.NextSingle(), new Vector3(cos * MathF.Sin(lean), sin * MathF.Sin(lean), -MathF.Cos(lean)));
        }
    }

    private (Vector3 Place, Vector3 Way) OnModel(Model covered)
    {
        // One node in proportion to nothing but luck: effects cover models of one or few meshes.
        ModelNode? chosen = null;
        var seen = 0;
        foreach (var node in covered.Nodes)
            if (node.Mesh is { Indices.Length: > 0 } && random.Next(++seen) == 0)
                chosen = node;
        if (chosen?.Mesh is not { } mesh)
            return (Vector3.Zero, -Vector3.UnitZ);
        var triangle = random.Next(mesh.Indices.Length / 3) * 3;
        var a = mesh.Positions[mesh.Indices[triangle]];
        var (ab, ac) = (mesh.Positions[mesh.Indices[triangle + 1]] - a, mesh.Positions[mesh.Indices[triangle + 2]] - a);
        var (u, v) = (random.NextSingle(), random.NextSingle());
        if (u + v > 1)
            (u, v) = (1 - u, 1 - v);
        var normal = Vector3.Cross(ab, ac);
        var way = normal == Vector3.Zero ? Vector3.UnitY : Vector3.Normalize(normal);
        return (Vector3.Transform(a + ab * u + ac * v, chosen.ModelMatrix), Vector3.TransformNormal(way, chosen.ModelMatrix));
    }

    private float Between(Vector2 range) => range.X + (range.Y - range.X) * random.NextSingle();

    private void ForEachBelow(Action<ParticleSystem> action)
    {
        foreach (var system in Owner.GetAllInChildren<ParticleSystem>())
            if (system != this)
                action(system);
    }
}
