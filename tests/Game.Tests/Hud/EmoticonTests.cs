using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Combat;

namespace Sixfold.Game.Tests.Hud;

public sealed class EmoticonTests
{
    [Fact]
    public void The_one_below_the_pointer_is_shown_when_the_key_comes_up()
    {
        using var arena = new Arena();
        arena.World.Content.Load<SceneObject>("Characters/Match/Camera")!.Copy();
        var popup = arena.World.Content.Load<SceneObject>("Ui/Match/Hud/Emoticons")!.Copy(Canvas.Make("Screen").Transform);
        var player = arena.Add(isPlayers: true, Vector3.Zero, 0);
        var chosen = new List<object?>();
        NamedEvents.Register(player, CharacterEvents.PlayerPlaying, (PlayerPlayingEvent _, object? choice) => chosen.Add(choice));

        Hold();
        Point(PlayedInput.MiddleOf(popup.FindDeep("RowRare")!.Transform.GetChild(1).Owner));
        Let();
        Assert.Equal([new EmoticonPlayerPlayEventView.Params(ItemRarity.Rare, 1)], chosen);
        Assert.False(popup.FindDeep("RowRare")!.IsActive);

        Hold();
        Point(new Vector2(1700, 900));
        Let();
        Assert.Single(chosen);

        // Who dies while he chooses sends nothing.
        Hold();
        Point(PlayedInput.MiddleOf(popup.FindDeep("RowRare")!.Transform.GetChild(1).Owner));
        player.Get<Health>()!.ImmediateDeath();
        Let();
        Assert.Single(chosen);

        void Hold()
        {
            NamedEvents.Execute(player, CharacterEvents.ShowEmoticons, true);
            arena.Step(0.1f);
        }

        void Point(Vector2 place)
        {
            arena.World.Module<InputModule>().Played.MoveTo(place);
            arena.Step(0.1f);
        }

        void Let() => NamedEvents.Execute(player, CharacterEvents.ShowEmoticons, false);
    }

    [Fact]
    public void The_second_above_a_head_stays_as_long_as_the_first()
    {
        using var arena = new Arena();
        var head = arena.Add(isPlayers: false, Vector3.Zero).GetInChildren<PlayerEmoticons>()!;
        var picture = head.Get<WorldPicture>()!;
        head.SetEmoticons(new EmoticonPlayerPlayEventView.Params(ItemRarity.Common, 0));
        arena.Step(4);
        head.SetEmoticons(new EmoticonPlayerPlayEventView.Params(ItemRarity.Rare, 1));
        arena.Step(4);
        Assert.Equal(1, picture.color.A);
        arena.Step(2);
        Assert.Equal(0, picture.color.A);
    }
}
