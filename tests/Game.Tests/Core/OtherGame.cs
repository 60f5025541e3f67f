using System.Diagnostics;
using System.Numerics;
using Sixfold.Game.Core;
using Sixfold.Online;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Core;

/// <summary>A second game in a process of its own: makes a walker in a room, orders it about and leads it along until it is killed.</summary>
internal static class OtherGame
{
    /// <summary>Metres a second along x.</summary>
    public const float Speed = 3;

    public static Process Start(TestServer server, string room)
    {
        var (address, player) = (server.Server.Address, server.LogIn("player of another game"));
        return Process.Start("dotnet", [typeof(OtherGame).Assembly.Location, $"{address.Host}:{address.Port}#{address.Fingerprint}", player.UserId, player.Token, room]);
    }

    private static void Main(string[] args)
    {
        using var game = PoolWorld.Make();
        var client = Network.Client;
        client.Connect(new RoomConnection([ServerAddress.Parse(args[0])!], new Credentials(args[1], args[2]), "1"));
        Until(() => client.IsReadyToJoin);
        client.JoinRoom(args[3]);
        Until(() => client.State == ClientState.InRoom);
        client.IsMessageQueueRunning = true;

        // On the other side the walker needs some frames to come to life; it must hear these all the same.
        var walker = Network.Create(PoolWorld.Walker, Vector3.Zero, Quaternion.Identity, 5)!;
        walker.Call("Hit", CallTarget.Others, 30);
        walker.Call("Secret", CallTarget.Others);
        Until(() => !client.IsConnected);

        void Until(Func<bool> isDone)
        {
            for (var last = Stopwatch.GetTimestamp(); !isDone(); Thread.Sleep(10))
            {
                var seconds = (float)Stopwatch.GetElapsedTime(last).TotalSeconds;
                last = Stopwatch.GetTimestamp();
                game.World.Step(seconds);
                if (game.World.Find<Walker>() is { } own)
                    own.Transform.SetPlace(own.Transform.Position + new Vector3(Speed * seconds, 0, 0), Engine.Angles.ToRotation(new Vector3(0, 90, 0)));
            }
        }
    }
}
