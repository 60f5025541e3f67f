using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Tests.Core;

namespace Sixfold.Game.Tests.Combat;

/// <summary>The player's own character, with screen, keyboard and mouse.</summary>
internal sealed class HandsOn : IDisposable
{
    private readonly Arena arena = new();

    public HandsOn(params string[] weapons)
    {
        arena.User.isBattleTutorialFinished = true;
        // The boot's sign, which nobody takes away here, would catch all pointers.
        World.Find("LoadingLogo")?.Destroy();
        var views = World.LayViews();
        (views.canvas!.Order, views.Get<CanvasGroup>()!.Alpha) = (1, 1);
        Camera = World.Content.Load<SceneObject>("Characters/Match/Camera")!.Copy().Get<CameraController>()!;
        Controls = World.Content.Load<SceneObject>("Ui/Match/VirtualControls")!.Copy(Canvas.Make("Screen").Transform).Get<VirtualControlsManager>()!;
        Player = arena.Add(isPlayers: true, Vector3.Zero, 0, weapons).Get<CharacterLocomotion>()!;
        Played.MoveTo(new Vector2(900, 500));
        arena.Step(0.2f);
    }

    public World World => arena.World;

    public CameraController Camera { get; }

    public VirtualControlsManager Controls { get; }

    public CharacterLocomotion Player { get; }

    public PlayedInput Played => World.Module<InputModule>().Played;

    public UserRecord User => arena.User;

    public IReadOnlyList<string> Lines => arena.Lines;

    public void Step(float seconds) => arena.Step(seconds);

    /// <summary>Plays all that is lined up.</summary>
    public void Play(float seconds = 0)
    {
        while (Played.IsPlaying)
            World.Step(1 / 61f);
        Step(seconds);
    }

    /// <summary>Metres that the character goes in the next seconds, seen from above.</summary>
    public float Way(float seconds)
    {
        var start = Player.Position;
        Step(seconds);
        return new Vector2(Player.Position.X - start.X, Player.Position.Z - start.Z).Length();
    }

    public void Dispose() => arena.Dispose();
}
