using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Tests.Combat;

/// <summary>A plain ground in a room without a server, on which real characters fight.</summary>
internal sealed class Arena : IDisposable
{
    private readonly PlayerGame game = new();

    public Arena()
    {
        PhotonPool.StaticReinitPool();
        var client = Network.Client;
        client.OfflineMode = true;
        game.Until(() => client.IsReadyToJoin);
        client.CreateRoom(new RoomOptions { Name = "arena" });
        game.Until(() => client.State == ClientState.InRoom);
        client.IsMessageQueueRunning = true;
        var ground = new SceneObject("Ground") { Layer = World.Content.LayerOf("Map")!.Value };
        ground.Transform.Position = new Vector3(0, -0.5f, 0);
        ground.Add<BoxCollider>().Size = new Vector3(200, 1, 200);
    }

    /// <summary>Seconds. This one divides no weapon's rate.</summary>
    public float Frame { get; set; } = 1 / 61f;

    public World World => game.World;

    public IReadOnlyList<string> Lines => game.Lines;

    public UserRecord User => game.User;

    /// <summary>A character that looks north, with weapons of the catalogue by name, the first in hand.</summary>
    /// <param name="isPlayers">The player's own; else one of the room's, as bots are.</param>
    /// <param name="at">Where the character stands.</param>
    /// <param name="team">0 or 1; -1 for a character without a record.</param>
    /// <param name="weapons">What the character carries.</param>
    public SceneObject Add(bool isPlayers, Vector3 at, int team = -1, params string[] weapons)
    {
        var view = isPlayers
            ? Network.Create("Characters/Match/Player", at, Quaternion.Identity)!
            : Network.CreateRoomObject("Characters/Match/Player", at, Quaternion.Identity)!;
        Step(0.1f);
        var info = new PlayerGameInfo { id = isPlayers ? 1 : -view.ViewID, team = team };
        foreach (var weapon in weapons)
            info.idWeaponUpgrades.Add(DBManager.weaponTable.First(known => known.weaponName == weapon).id);
        if (team >= 0)
            view.Get<UserInfoTraker>()!.Init(info);
        view.Get<CharacterLoadout>()!.LoadWeapons();
        view.Get<CharacterLoadout>()!.LoadGrenades();
        Step(0.6f);
        return view.Owner;
    }

    public void Step(float seconds)
    {
        for (var end = World.Clock.Now + seconds; World.Clock.Now < end;)
            World.Step(Frame);
    }

    /// <returns>Seconds it took; infinity when it didn't happen in time.</returns>
    public float Until(Func<bool> isDone, float most = 10, Action? everyFrame = null)
    {
        var start = World.Clock.Now;
        while (!isDone())
        {
            if (World.Clock.Now - start > most)
                return float.PositiveInfinity;
            everyFrame?.Invoke();
            World.Step(Frame);
        }
        return (float)(World.Clock.Now - start);
    }

    public void Dispose() => game.Dispose();
}
