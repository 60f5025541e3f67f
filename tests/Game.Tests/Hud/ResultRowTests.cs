using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Hud;
using Sixfold.Game.Match;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Profiles;

namespace Sixfold.Game.Tests.Hud;

public sealed class ResultRowTests
{
    [Fact]
    public void The_last_word_of_a_player_takes_the_place_of_the_one_before()
    {
        using var game = new PlayerGame();
        var row = game.World.Content.Load<SceneObject>("Ui/Match/Result/Row")!.Copy(Canvas.Make("Screen").Transform).Get<PlayerResultField>()!;
        row.Init(new PlayerGameInfo { id = 7, name = "Nettle" });
        game.Frames(2);
        Say(7, "ids_reaction_message_1");
        Say(7, "ids_reaction_message_2");
        Say(8, "ids_reaction_message_3");
        game.Frames(2);
        Assert.Equal("Good game!", Assert.Single(row.Owner.GetAllInChildren<ReactionItem>()).text!.Text);

        Say(7, "1", ReactionType.Emoticon);
        game.Frames(2);
        var face = Assert.Single(row.Owner.GetAllInChildren<ReactionItem>());
        Assert.True(face.image!.Owner.IsActiveInHierarchy && face.addressee!.Owner.IsActiveInHierarchy, "a face shows whom it is for");

        static void Say(int from, string what, ReactionType type = ReactionType.Message) =>
            NamedEvents.Execute(NamedEvents.Global, BaseGameMode.ReactionReport, from, 1, (int)type, what);
    }
}
