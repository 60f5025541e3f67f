using Sixfold.Game.Core;

namespace Sixfold.Game.Tests.Core;

public sealed class NotificationTests
{
    private readonly NotificationDispatcher bus = new();
    private readonly List<string> heard = [];

    [Fact]
    public void Handlers_are_called_in_order_and_a_freed_place_goes_to_the_next()
    {
        var (a, b, c, d) = (On("a"), On("b"), On("c"), On("d"));
        foreach (var listener in new[] { a, b, b, c })
            bus.Subscribe(NotificationType.ShowView, listener.Hear);
        bus.Unsubscribe(NotificationType.ShowView, b.Hear);
        bus.Subscribe(NotificationType.ShowView, d.Hear);
        bus.Dispatch(NotificationType.ShowView);
        Assert.Equal(["a", "d", "c"], heard);
    }

    [Fact]
    public void Changes_during_a_dispatch_count_from_the_next_one()
    {
        var (first, second, third) = (On("first"), On("second"), On("third"));
        first.Then = () =>
        {
            bus.Unsubscribe(NotificationType.ShowView, second.Hear);
            bus.Subscribe(NotificationType.ShowView, third.Hear);
        };
        bus.Subscribe(NotificationType.ShowView, first.Hear);
        bus.Subscribe(NotificationType.ShowView, second.Hear);
        bus.Dispatch(NotificationType.ShowView);
        Assert.Equal(["first", "second"], heard);
        heard.Clear();
        bus.Dispatch(NotificationType.ShowView);
        Assert.Equal(["first", "third"], heard);
    }

    [Fact]
    public void An_error_reaches_the_sender_and_leaves_the_subscriptions()
    {
        var torn = On("torn");
        torn.Then = () => throw new InvalidOperationException("torn");
        bus.Subscribe(NotificationType.ShowView, torn.Hear);
        bus.Subscribe(NotificationType.ShowView, On("after").Hear);
        Assert.Throws<InvalidOperationException>(() => bus.Dispatch(NotificationType.ShowView));
        torn.Then = null;
        bus.Dispatch(NotificationType.ShowView);
        Assert.Equal(["torn", "torn", "after"], heard);
    }

    private Listener On(string name) => new(name, heard);

    private sealed class Listener(string name, List<string> heard)
    {
        public Action? Then { get; set; }

        public void Hear(NotificationType type, NotificationParams? data)
        {
            heard.Add(name);
            Then?.Invoke();
        }
    }
}
