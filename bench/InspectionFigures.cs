/*
 * Measures the inspection of a weapon in two separate settings. `Open` plays the whole program by
 * orders and times the step from the card to the gun on its stage. `Wear` starts a server here,
 * puts one player into a room through `EnterRoom` and listens to the line while accessories and
 * skins are clicked. It first learns how large the packets of an idle player are, then counts
 * bytes of larger ones, before and after something is applied.
 */
using Sixfold.Engine;
using Sixfold.Engine.Tests;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;
using Sixfold.Online;
using Sixfold.Online.Rooms;
using Sixfold.Server;
using Sixfold.Server.Tests;

namespace Sixfold.Bench;

/// <summary>
/// How soon a thing turns before the player who inspects it, and what other players are told while accessories are tried on.
/// </summary>
public sealed class InspectionFigures : IFigure
{
    private const int Port = 27457, Kestrel = 15;

    /// <summary>The gun comes within one long frame, and whatever else the machine does in that moment would count as the game's.</summary>
    private const int Openings = 3;

    public string Name => "inspection";

    public IEnumerable<Measure> Run()
    {
        yield return new Measure("inspection: from the card to the turning gun", Open(), 0.5, "s");
        var (tried, worn) = Wear();
        yield return new Measure("inspection: told to the room while things are tried on", tried, 0, "B");
        yield return new Measure("inspection: told to the room when one is worn", worn, 1000, "B");
    }

    /// <summary>
    /// The last two orders are the click on Inspect and the wait for the gun, so their difference
    /// is the wait. Of three runs the middle one counts: 0.3, 0.9 and 0.4 give 0.4.
    /// </summary>
    private static double Open()
    {
        using var folder = new TestFolder();
        PlayedProgram.SkipLessons(folder.Root);
        string[] orders =
        [
            "wait LoadingLogo", "gone LoadingLogo 60", "wait Play 20", "sleep 2", "click ArsenalTab", "wait Kestrel/Press", "sleep 1.5",
            "click Kestrel/Inspect", "wait ItemStage/Body",
        ];
        var waits = new List<double>();
        for (var i = 0; i < Openings; i++)
        {
            var answered = PlayedProgram.Run(folder.Root, orders, "--size", "1280x720").Answered;
            waits.Add(answered[^1] - answered[^2]);
        }
        return waits.Order().ElementAt(Openings / 2);
    }

    /// <summary>Bytes of a player who waits in a room, beyond the small packets that keep the connection open.</summary>
    private static (long Tried, long Worn) Wear()
    {
        using var folder = new TestFolder();
        var server = GameServer.Start(new GameServerOptions { DataFolder = folder.Root, Port = Port }).GetAwaiter().GetResult();
        try
        {
            // Added to while packets pass and read from this method's thread, hence the
            // interlocked calls.
            long told = 0;
            var (quiet, isQuiet) = (0, true);
            using var network = new BadNetwork(Port)
            {
                Eavesdropper = packet =>
                {
                    // While it is quiet the longest packet sets the mark; later only longer ones
                    // count, and with their full length. With a mark of 40, a packet of 38 adds
                    // nothing and one of 120 adds 120.
                    if (isQuiet)
                        quiet = Math.Max(quiet, packet.Length);
                    else if (packet.Length > quiet)
                        Interlocked.Add(ref told, packet.Length);
                },
            };
            using var player = new LobbyPlayer(server.Address, network.Address);
            EnterRoom(player);
            Thread.Sleep(1000);
            // Entering the room sends packets of its own. After a second for them to pass the mark
            // starts again from 0, or they would raise it and hide later ones.
            quiet = 0;
            Thread.Sleep(3000);
            isQuiet = false;

            foreach (var tab in (string[])["Crosshair", "Charm", "Reticle"])
            {
                player.Do(world => Click(world, $"{tab}Tab/TabPress"));
                Thread.Sleep(500);
                // The tiles are gathered anew for each tab, after half a second in which it can
                // fill. The list is made before the first click, so clicks can't disturb the
                // search.
                foreach (var tile in player.Do(static world => world.FindAll<WeaponAccesItem>().ToList()))
                    player.Do(_ => Try(tile.OnClick));
            }
            foreach (var tile in player.Do(static world => world.FindAll<WeaponSkinItem>().ToList()))
                player.Do(_ => Try(tile.OnSelectItem));
            // Leaves time for what the last click may have sent, so that it counts as tried and
            // not as worn.
            Thread.Sleep(500);
            // Takes the sum and sets it back to 0 in one step, so the second sum starts empty.
            var tried = Interlocked.Exchange(ref told, 0);

            player.Do(static world => Click(world, "CharmTab/TabPress"));
            Thread.Sleep(1000);
            player.Do(static world => Try(world.FindAll<WeaponAccesItem>().Last().OnClick));
            // Here the choice is applied for the first time; all clicks before only tried things
            // on.
            player.Do(static world => Try(world.Find<CustomizePanel>()!.ApplyAccessories));
            Thread.Sleep(1000);
            return (tried, told);
        }
        finally
        {
            // Runs after the player and the network are disposed at the end of the `try`, and
            // before the folder that holds the server's data goes.
            server.DisposeAsync().AsTask().GetAwaiter().GetResult();
        }
    }

    /// <summary>
    /// Brings the player from login to the open customize panel. Each `Until` holds back the next
    /// step until what it needs is there: the token for the connection, the connection for the
    /// room, the room for the dialog, and the tiles for the click on customize.
    /// </summary>
    private static void EnterRoom(LobbyPlayer player)
    {
        player.Until(static _ => App.Instance.Get<PlayFabService>() is { PhotonAuthToken: not null } ? "" : null);
        player.Do(static world =>
        {
            var user = UserDBManager.user.Current;
            user.isMetaTutorialFinished = user.isBattleTutorialFinished = true;
            // All that a fighter can carry.
            foreach (var kind in DBManager.weaponTable.Where(static weapon => weapon.WeaponClass != WeaponClass.Grenade).GroupBy(static weapon => weapon.WeaponClass))
            {
                // The inspected weapon takes the slot of its class; other classes get the first
                // weapon in the table.
                var gun = kind.FirstOrDefault(static weapon => weapon.id == Kestrel) ?? kind.First();
                UserDBManager.userInventory.AddItem(gun.idItem, 1, true);
                user.SetIdWeaponUpgradeBySlot((int)kind.Key, gun.id, saveOnDisk: true);
            }
            foreach (var charm in DBManager.weaponAccessoriesTable)
                UserDBManager.userInventory.AddItem(charm.idItem, 1, true);
            var ground = world.Content.Load<ViewsContainer>("ViewsContainer")!.Copy();
            ground.GiveLayersTo(App.Instance.Get<DialogsService>()!);
            // Kept before the scene is loaded, so that the views outlast the change to the lobby.
            world.Keep(ground.Owner);
            world.LoadScene("Lobby");
            var backend = App.Instance.Get<PlayFabService>()!;
            // Connects as the player who has just logged in, with the id and token from that
            // login.
            Network.Client.Connect(new RoomConnection([PlayerBackend.Address], new Credentials(backend.PlayFabId!, backend.PhotonAuthToken!), "1"));
            return "";
        });
        player.Until(static _ => Network.Client.State == ClientState.ConnectedToMaster ? "" : null);
        player.Do(static _ => Try(static () => Network.Client.CreateRoom(new RoomOptions { Name = "quiet" })));
        player.Until(static _ => Network.Client.State == ClientState.InRoom ? "" : null);
        player.Do(static _ => Try(static () => App.Instance.Dispatch(
            NotificationType.ShowView,
            ShowViewNotificationParams.Get(ViewName.InspectDialog, ViewCreationOptions.NoShroud, new object[] { DBManager.weaponTable.GetRecordById<WeaponRecord>(Kestrel)!.idItem, Array.Empty<int>() }))));
        player.Until(static world => world.FindAll<WeaponSkinItem>().Any() ? "" : null);
        player.Do(static world => Try(world.Find<InspectDialog>()!.OnCustomizeButtonClick));
    }

    /// <summary>
    /// Goes down from the customize panel name by name, at any depth: `CharmTab/TabPress` finds the
    /// tab first and then the button within it. This tells apart buttons that share a name.
    /// </summary>
    private static string Click(World world, string path)
    {
        var thing = world.Find<CustomizePanel>()!.Owner;
        foreach (var part in path.Split('/'))
            thing = thing.FindDeep(part)!;
        thing.Get<Button>()!.OnClick.Invoke();
        return "";
    }

    /// <summary>
    /// Gives an action the string result that `Do` is used with here. It catches nothing: an
    /// exception in the work goes on to the caller.
    /// </summary>
    private static string Try(Action work)
    {
        work();
        return "";
    }
}
