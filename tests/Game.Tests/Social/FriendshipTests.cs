using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Tests.Profiles;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Social;

[Collection(nameof(Alone))]
public sealed class FriendshipTests(TestServer server) : IClassFixture<TestServer>
{
    [Fact]
    public void Two_agree_see_each_other_and_part()
    {
        using var players = new OnlinePlayers(server);
        players.MeetInChat();
        var (first, second) = (Id(players.First), Id(players.Second));

        players.First.Do(game => Assert.True(game.Data.TryAddFriend(second, "Player 2", 0)));
        players.Until(game => game.Data.GetFriendStatus(Other(game)) is FriendStatus.WaitFriendConfirmation or FriendStatus.WaitPlayerConfirmation);
        players.Second.Do(game =>
        {
            game.Data.UpdateFriendData(first, FriendStatus.PlayerConfirmed, "Player 1", 0, true);
            Chat.ConfirmFriendInvite(first);
        });
        players.Until(game => game.Data.GetFriendStatus(Other(game)) == FriendStatus.Confirmed && Record(Other(game)).onlineStatus == 2);

        players.Second.Do(_ => Chat.SetOnlineStatus(5));
        players.Until(game => Other(game) == first || Record(second).onlineStatus == 5);
        players.First.Do(game =>
        {
            game.Data.UpdateFriendData(second, FriendStatus.PlayerRejected, "Player 2", 0, true);
            Chat.RejectFriendInvite(second, RejectFriendType.None);
        });
        players.Until(game => game.Data.GetFriendStatus(Other(game)) == FriendStatus.None);

        string Other(PlayerGame game) => game.Backend.PlayFabId == first ? second : first;
    }

    private static ChatService Chat => App.Instance.Get<ChatService>()!;

    private static string Id(GameThread<PlayerGame> player) => player.Do(game => game.Backend.PlayFabId!);

    private static UserFriendRecord Record(string id) => UserDBManager.userFriends.GetFriendRecord(id, false)!;
}
