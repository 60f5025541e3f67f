using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Keeps the walkable ground of a world up to date and leads its agents. Ground is made from the colliders that stand by
/// themselves, beside the running game, and made anew where they change; until it is done the old one serves.
/// </summary>
public sealed class NavModule : WorldModule
{
    /// <summary>So many ways are looked for in one fixed step; other agents wait for the next.</summary>
    private const int MostSearches = 2;

    /// <summary>How far a point may lie off the ground and still be meant to be on it.</summary>
    private const float Reach = 2;

    /// <summary>Metres. The deepest drop that an agent takes to reach its way.</summary>
    private const float DeepestDrop = 3.5f;

    /// <summary>Seconds between two new grounds, so that a door on its way doesn't keep a processor busy.</summary>
    private const double Pause = 0.2;

    private readonly List<NavAgent> agents = [];
    private readonly NavSearch search = new();
    private readonly NavSettings settings = new();
    private PhysicsModule physics = null!;
    private NavColumns? columns;
    private NavMesh? mesh;
    private Task<(NavColumns, NavMesh)>? making;
    private Vector3 changedMin = new(float.PositiveInfinity), changedMax = new(float.NegativeInfinity);
    private bool isChanged = true;
    private int searches;
    private uint first;
    private double nextMaking;

    /// <summary>Agents decide before characters and bodies are moved.</summary>
    public override int Order => -10;

    /// <summary>Grows with every new ground.</summary>
    public int Revision { get; private set; }

    internal NavMesh? Mesh => mesh;

    internal List<IWalker> Walkers => physics.Walkers;

    internal bool Nearest(Vector3 point, float distance, int areas, out Vector3 found)
    {
        found = point;
        if (!Finite.Accept(point, "The point") || float.IsNaN(distance))
            return false;
        Prepare();
        return mesh is not null && mesh.Nearest(point, distance, areas, out found) >= 0;
    }

    /// <summary>Whether an agent may look for its way now.</summary>
    internal bool TakeTurn() => searches++ < MostSearches;

    internal bool FindPath(Vector3 from, Vector3 to, List<Vector3> way, int areas)
    {
        way.Clear();
        if (!Finite.Accept(from, "The start") || !Finite.Accept(to, "The end"))
            return false;
        Prepare();
        var start = mesh?.Nearest(from, Reach, areas, out from) ?? -1;
        if (start < 0)
            return false;
        var end = mesh!.Nearest(to, Reach, areas, out var place);
        var isThere = end >= 0 && mesh.IslandAt(end) == mesh.IslandAt(start);
        if (!isThere)
            end = mesh.Nearest(to, float.PositiveInfinity, areas, out place, mesh.IslandAt(start));
        return search.Find(mesh, start, from, end, place, areas, way) && isThere;
    }

    /// <summary>The nearest lower ground from which there is a way to the end.</summary>
    internal bool FindDrop(Vector3 from, Vector3 end, int areas, out Vector3 place)
    {
        place = from;
        var goal = mesh?.Nearest(end, Reach, areas, out _) ?? -1;
        return goal >= 0 && mesh!.Nearest(from, DeepestDrop, areas, out place, mesh.IslandAt(goal)) >= 0 && place.Y < from.Y - settings.Climb;
    }

    internal bool IsReachable(Vector3 from, Vector3 to)
    {
        if (!Finite.Accept(from, "The start") || !Finite.Accept(to, "The end"))
            return false;
        Prepare();
        if (mesh is null)
            return false;
        var (start, end) = (mesh.Nearest(from, Reach, Navigation.AllAreas, out _), mesh.Nearest(to, Reach, Navigation.AllAreas, out _));
        return start >= 0 && end >= 0 && mesh.IslandAt(start) == mesh.IslandAt(end);
    }

    internal void Add(NavAgent agent)
    {
        agents.Add(agent);
        physics.AddWalker(agent);
    }

    internal void Remove(NavAgent agent)
    {
        agents.Remove(agent);
        physics.RemoveWalker(agent);
    }

    protected internal override void OnAdded()
    {
        physics = World.Module<PhysicsModule>();
        physics.GroundChanged += OnGroundChanged;
    }

    protected internal override void OnFixedStep()
    {
        physics.Settle();
        Update();
        searches = 0;
        var seconds = World.Clock.FixedDelta;
        // Another one begins each time: where many want new ways at once, all get their turn.
        first++;
        for (var i = 0; i < agents.Count; i++)
            agents[(int)((first + i) % agents.Count)].Step(seconds);
    }

    protected internal override void OnAnimate()
    {
        foreach (var agent in agents)
            agent.Draw(World.Clock.FixedFraction, World.Clock.Delta);
    }

    private void OnGroundChanged(Vector3 min, Vector3 max)
    {
        isChanged = true;
        (changedMin, changedMax) = (Vector3.Min(changedMin, min), Vector3.Max(changedMax, max));
    }

    /// <summary>For a question before the first ground is there: it is worth a wait.</summary>
    private void Prepare()
    {
        physics.Settle();
        if (mesh is not null && World.Options.LoadsInBackground)
            return;
        if (mesh is null || isChanged)
            Update();
        if (mesh is null && making is not null)
            Finish();
    }

    private void Update()
    {
        if (making is { IsCompleted: true })
            Finish();
        var isPause = World.Options.LoadsInBackground && World.Clock.RealNow < nextMaking;
        if (isChanged && making is null && !isPause)
            Begin();
    }

    private void Begin()
    {
        isChanged = false;
        nextMaking = World.Clock.RealNow + Pause;
        var solids = new List<NavSolid>();
        foreach (var collider in physics.Standing)
            NavSolid.Add(collider, solids);
        var (min, max) = (changedMin, changedMax);
        (changedMin, changedMax) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        if (solids.Count == 0)
        {
            (columns, mesh) = (null, null);
            return;
        }
        var known = columns;
        making = World.Options.LoadsInBackground
            ? Task.Run(() => Make(solids, known, min, max, settings))
            : Task.FromResult(Make(solids, known, min, max, settings));
        if (making.IsCompleted)
            Finish();
    }

    private void Finish()
    {
        var made = making!;
        making = null;
        try
        {
            (columns, mesh) = made.GetAwaiter().GetResult();
            Revision++;
        }
        catch (Exception error)
        {
            // The old ground still serves; the next change starts from nothing.
            columns = null;
            Log.Exception(error, nameof(NavModule));
        }
    }

    private static (NavColumns, NavMesh) Make(List<NavSolid> solids, NavColumns? known, Vector3 min, Vector3 max, NavSettings settings)
    {
        if (known is null || !known.Holds(min, max))
        {
            (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
            foreach (var solid in solids)
                foreach (var point in solid.Points)
                    (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
            known = new NavColumns(min, max, settings);
        }
        known.Refill(min, max, solids);
        return (known, new NavMesh(new NavCells(known, settings)));
    }
}
