using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Core;

public sealed class RemoteCallTests
{
    [Fact]
    public void What_anyone_may_call_asks_who_it_is()
    {
        foreach (var type in typeof(App).Assembly.GetTypes().Where(static type => type.IsAssignableTo(typeof(Component))))
            RemoteCallTable.Of(type);
        Assert.Throws<InvalidOperationException>(static () => RemoteCallTable.Of(typeof(Naive)));
    }

    private sealed class Naive : Component
    {
        private int money;

        [RemoteCall(FromAnyone = true)]
        private void Take(int amount) => money += amount;
    }
}
