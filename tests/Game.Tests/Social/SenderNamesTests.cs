using System.Reflection;
using Sixfold.Game.Data;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Tests.Social;

public sealed class SenderNamesTests
{
    [Fact]
    public void Strangers_who_talk_are_asked_for_together_and_hold_up_nobody_elsewhere()
    {
        using var game = new PlayerGame();
        var server = DispatchProxy.Create<IPlayFabService, SlowServer>();
        var asked = ((SlowServer)(object)server).Asked;
        game.Friends.AddFriend("wren", FriendStatus.Confirmed, "Wren", 0, true);
        var names = new SenderNames(server, static (_, _) => { });
        var told = new List<string>();
        foreach (var (way, sender) in (ReadOnlySpan<(string, string)>)[("main", "a"), ("main", "b"), ("main", "wren"), ("main", "a"), ("wren", "wren")])
            names.Introduce(way, sender, sender, name => told.Add($"{way} {name}"));
        Assert.Equal(["wren Wren"], told);
        Assert.Equal(["a", "b", "wren"], asked.Keys);

        asked["b"]("Bo", null);
        names.TellWaiting();
        Assert.Single(told);
        asked["a"]("Al", null);
        names.TellWaiting();
        Assert.Equal(["main Al", "main Bo", "main Wren", "main Al"], told[1..]);
    }

    private class SlowServer : DispatchProxy
    {
        public Dictionary<string, Action<string?, BackendError?>> Asked { get; } = [];

        protected override object? Invoke(MethodInfo? method, object?[]? arguments)
        {
            if (method!.Name == nameof(IPlayFabService.GetPlayerName))
                Asked.Add((string)arguments![0]!, (Action<string?, BackendError?>)arguments[1]!);
            return method.ReturnType == typeof(bool) ? true : null;
        }
    }
}
