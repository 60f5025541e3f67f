using System.Reflection;
using Sixfold.Engine;
using Sixfold.Game.Boot;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Core;

public sealed class ServiceTests
{
    private readonly List<string> calls = [];

    [Fact]
    public void Delayed_calls_run_once_when_due_in_real_time()
    {
        using var game = new GameWorld().Start();
        var service = App.Instance.Get<DelayedCallService>()!;
        game.World.Clock.Scale = 0;
        var gone = new SceneObject().Add<Target>();

        service.DelayedCall(1, Later);
        service.DelayedCall(0.5f, () => service.DelayedCall(0, Sooner));
        service.DelayedCall(0.5f, gone.Call, checkNull: true);
        service.DelayedCall(0.2f, Never);
        service.DelayedCall(0.3f, Never);
        service.RemoveDelayedCallsTo(Never);
        gone.Owner.Destroy();

        game.Frames(26);
        Assert.Equal(["sooner"], calls);
        game.Frames(60);
        Assert.Equal(["sooner", "later"], calls);
        Assert.False(gone.WasCalled);
        Assert.Equal(0, service.DalayedCallsCount);
    }

    [Fact]
    public void What_can_not_be_injected_is_named()
    {
        using var game = new GameWorld().Start();
        var thing = new Wanting();
        var error = Assert.Throws<InjectionException>(() => App.Inject(thing));
        Assert.Equal($"Injection Error: Can't inject '{typeof(DelayedCallService)}' into '{typeof(Wanting)}'", error.Message);
        Assert.Equal("Could not resolve value for type: " + typeof(DelayedCallService).FullName, error.InnerException!.Message);
        Assert.NotNull(thing.first);

        App.Injector.Inject(thing, shouldThrowException: false);
        Assert.NotNull(thing.last);
    }

    /// <summary>A class that is derived doesn't get what only its base can see.</summary>
    [Fact]
    public void Whatever_is_derived_from_wants_its_services_openly()
    {
        var wrong = from type in typeof(App).Assembly.GetTypes()
                    let above = type.BaseType
                    where above?.Assembly == type.Assembly
                    from field in above.GetFields(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
                    where field.IsPrivate && field.IsDefined(typeof(InjectAttribute))
                    select $"{above.Name}.{field.Name}";
        Assert.Empty(wrong.Distinct());
    }

    [Fact]
    public void A_wait_with_a_limit_tells_that_it_ran_out()
    {
        using var world = new World();
        var (patient, done) = (new OperationResult(), new OperationResult());
        var endless = new WaitUntilWithTimeout(() => true, 2, patient);
        var short_ = new WaitUntilWithTimeout(() => false, 2, done);
        Assert.Equal((true, false), (endless.KeepWaiting, short_.KeepWaiting));
        for (var i = 0; i < 5; i++)
            world.Step(0.5f);
        Assert.False(endless.KeepWaiting);
        Assert.Equal((false, true), (patient.Success, done.Success));
    }

    private void Later() => calls.Add("later");

    private void Sooner() => calls.Add("sooner");

    private void Never() => calls.Add("never");

    private sealed class Target : Component
    {
        public bool WasCalled { get; private set; }

        public void Call() => WasCalled = true;
    }

    private sealed class Wanting
    {
        [Inject] public IDelayedCallService? first = null;
        [Inject] public DelayedCallService? unknown = null;
        [Inject] public UtilsSubsystem? last = null;
    }
}
