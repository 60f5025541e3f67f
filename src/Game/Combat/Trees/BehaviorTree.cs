using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>
/// Lets its object behave as a <see cref="TreePlan"/> says, one step a frame. Switched on it starts at the root, switched off it
/// stops.
/// </summary>
public sealed class BehaviorTree : Component
{
    private readonly Dictionary<string, SharedVariable> variables = [];
    private BehaviorManager? manager;
    private TreeTask? root;

    /// <summary>Another one begins with its own variables, once it is started.</summary>
    [Authored]
    public TreePlan? Tree
    {
        get;
        set
        {
            if (field == value)
                return;
            ResetBehavior();
            field = value;
            root = null;
            variables.Clear();
        }
    }

    public bool IsRunning { get; private set; }

    /// <summary>Seconds that the present step stands for.</summary>
    public float Delta { get; private set; }

    /// <summary>The action or condition that the last step ended in and that goes on in the next; null when none does.</summary>
    public TreeTask? RunningTask
    {
        get
        {
            var at = root is { IsRunning: true } ? root : null;
            while (at is TreeGroup group)
                at = group.Tasks.Find(static task => task.IsRunning);
            return at;
        }
    }

    /// <summary>Starts at the root, unless it runs already.</summary>
    public void StartBehavior()
    {
        if (IsRunning || Tree is null)
            return;
        MakeTasks(Tree);
        IsRunning = true;
    }

    public void StopBehavior()
    {
        if (!IsRunning)
            return;
        IsRunning = false;
        root!.Stop();
        ForEach(root, static task => task.OnTreeComplete());
    }

    /// <summary>Stops it and gives all parameters and variables the values of the file.</summary>
    public void ResetBehavior()
    {
        StopBehavior();
        foreach (var variable in variables.Values)
            variable.Reset();
        if (root is not null)
            ForEach(root, static task => task.OnReset());
    }

    /// <summary>One step by hand, worth so many seconds. The world makes one a frame.</summary>
    public void Step(float seconds)
    {
        if (!IsRunning)
            return;
        Delta = seconds;
        if (root!.Step() != TreeStatus.Running)
            StopBehavior();
    }

    /// <summary>False when the tree has no such variable of this type.</summary>
    public bool SetVariable<T>(string name, T value)
    {
        if (Tree is not null)
            MakeTasks(Tree);
        if (variables.GetValueOrDefault(name) is not SharedVariable<T> variable)
            return false;
        variable.Value = value;
        return true;
    }

    protected override void OnCreate() => manager = World.Module<BehaviorManager>();

    protected override void OnEnable() => StartBehavior();

    protected override void OnDisable() => StopBehavior();

    protected override void OnFrame()
    {
        if (manager!.IsEnabled)
            Step(Math.Min(World.Clock.Delta, World.Clock.LongestCatchUp));
    }

    private void MakeTasks(TreePlan plan)
    {
        if (root is not null)
            return;
        root = plan.Make(variables);
        ForEach(root, task => task.Join(this));
        ForEach(root, static task => task.OnAwake());
    }

    private static void ForEach(TreeTask task, Action<TreeTask> action)
    {
        action(task);
        if (task is TreeGroup group)
            foreach (var inner in group.Tasks)
                ForEach(inner, action);
    }
}
