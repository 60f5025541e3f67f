using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// Runs commands one after the other and ends with the first that fails.
/// Only for whoever builds on the game, which itself uses routines.
/// </summary>
public class SequenceCommand : DIBehaviour
{
    private readonly List<BaseCommand> _commands = [];

    public static void Create<T>() where T : Component, new() => new SceneObject("SequenceCommand").Add<T>();

    public void AddCommand(BaseCommand command) => _commands.Add(command);

    public void Execute()
    {
        if (_commands.Count == 0)
        {
            Owner.Destroy();
            return;
        }
        var next = _commands[0];
        Log.Info("Next command => " + next);
        _commands.RemoveAt(0);
        next.Complete += OnComplete;
        next.Execute();
    }

    protected override void OnAppInitialized()
    {
        World.Keep(Owner);
        Execute();
    }

    private void OnComplete(bool success)
    {
        if (!success)
            _commands.Clear();
        Execute();
    }
}
