using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Ui;

public sealed class SoundTests
{
    [Fact]
    public void A_sound_ends_with_its_clip_and_leaves_its_source_to_others()
    {
        using var game = new ViewWorld();
        var first = Play(game, UISoundType.LevelUp);
        Play(game, UISoundType.LevelUp);
        Assert.Equal(2, Sounding(game).Count);

        // Stopped early, its timer must not end the next sound on the same source.
        var length = GameSoundsData.Instance.levelUp!.Length;
        game.Frames(10, length * 0.07f);
        game.Send(NotificationType.StopUISound, UpdateSoundNotificationParams.Create(first));
        Play(game, UISoundType.LevelUp);
        game.Frames(8, length * 0.07f);
        Assert.Single(Sounding(game));
        game.Frames(10, length * 0.07f);
        Assert.Empty(Sounding(game));
    }

    [Fact]
    public void What_many_ask_for_in_one_frame_is_heard_once_and_lasts_for_all_of_them()
    {
        using var game = new ViewWorld();
        var first = Play(game, UISoundType.LevelUp);
        Play(game, UISoundType.LevelUp);
        Play(game, UISoundType.CaseOpen);
        Assert.Equal((3, 2), (Sounding(game).Count, Heard()));

        game.Send(NotificationType.StopUISound, UpdateSoundNotificationParams.Create(first));
        Play(game, UISoundType.LevelUp);
        Assert.Equal((3, 2), (Sounding(game).Count, Heard()));

        game.Frames(1);
        Play(game, UISoundType.LevelUp);
        Assert.Equal((4, 3), (Sounding(game).Count, Heard()));

        // A loop goes on for the one who started it, and for nobody else.
        Play(game, UISoundType.RaitingProgress);
        Play(game, UISoundType.RaitingProgress);
        Assert.Equal((6, 5), (Sounding(game).Count, Heard()));

        int Heard() => Sounding(game).Count(source => !source.Mute);
    }

    [Fact]
    public void An_accelerating_loop_stands_still_until_it_gets_a_speed()
    {
        using var game = new ViewWorld();
        var play = Play(game, UISoundType.RaitingProgress);
        var source = Assert.Single(Sounding(game));
        Assert.Equal(0, source.Pitch);
        game.Send(NotificationType.UpdateUISound, UpdateSoundNotificationParams.CreateSpeedNotification(play, 0.5f));
        Assert.Equal(0.5f * GameSoundsData.Instance.raitingProgress.accelerationSpeed, source.Pitch);
    }

    [Fact]
    public void Switched_off_nothing_new_sounds()
    {
        using var game = new ViewWorld();
        game.Send(NotificationType.SetUISoundsEnabled, new NotificationParams("nonsense"));
        game.Send(NotificationType.SetUISoundsEnabled, new NotificationParams(false));
        Play(game, UISoundType.LevelUp);
        Assert.Empty(Sounding(game));
        // The air of a place plays by itself.
        Assert.Equal((0, true), (GameAudioSettings.Instance.battleChannel!.Gain, GameAudioSettings.Instance.musicChannel!.Gain > 0));
        game.Send(NotificationType.SetUISoundsEnabled, new NotificationParams(true));
        Assert.True(GameAudioSettings.Instance.battleChannel.Gain > 0);
        Play(game, UISoundType.LevelUp);
        Assert.Single(Sounding(game));
    }

    [Fact]
    public void Every_sound_has_a_clip()
    {
        using var game = new ViewWorld();
        var sounds = GameSoundsData.Instance;
        Assert.All(Enum.GetValues<UISoundType>(), type => Assert.NotNull(sounds.GetClip(type, null)));
        var badges = BadgesData.Instance.badges.Select(badge => badge.type).Where(type => type < PlayerPlayingEvent.None);
        Assert.All(badges, type => Assert.True(sounds.TryGetPlayerPlayingEventSoundByType(type, out var sound) && sound.AudioClip is not null, type.ToString()));
        Assert.Same(sounds.arsenalKnife, sounds.GetClip(UISoundType.ArsenalWeaponType, WeaponClass.Knife));
        Assert.Same(sounds.defaultButtonClick, sounds.GetClip(UISoundType.ArsenalWeaponType, (WeaponClass)8));
        Assert.Same(sounds.levelUp, sounds.GetClip(UISoundType.ListRouletteTick, sounds.levelUp));
        Assert.Equal((sounds.mapMusic_Bank, null), (sounds.GetLevelMusic(UIMusicType.TeamdeathMatchLevel, 7), sounds.GetLevelMusic(UIMusicType.TeamdeathMatchLevel, 8)));
    }

    [Fact]
    public void A_win_sounds_over_the_level_and_leaves_it_playing()
    {
        using var game = new ViewWorld();
        Start(game, UIMusicType.TeamdeathMatchLevel, 4);
        game.Frames(200, 0.05f);
        var level = Assert.Single(Sounding(game));
        var before = level.Volume;
        Assert.True(before > 0.95f);

        Start(game, UIMusicType.WinMusic);
        game.Frames(60, 0.05f);
        var win = Sounding(game).Single(s => s != level);
        Assert.True(win.Volume > 0.8f && level.Volume < 0.2f, $"{win.Volume} {level.Volume}");

        game.Frames((int)(GameSoundsData.Instance.winMusic!.Length / 0.05f) + 100, 0.05f);
        Assert.Same(level, Assert.Single(Sounding(game)));
        Assert.True(level.Volume > 0.9f);
    }

    [Fact]
    public void The_next_music_comes_in_while_the_tune_of_victory_dies_away()
    {
        using var game = new ViewWorld();
        Start(game, UIMusicType.WinMusic);
        Start(game, UIMusicType.LobbyDefaultMusic);
        game.Frames(40, 0.05f);
        var sounds = Sounding(game);
        Assert.Equal(2, sounds.Count);
        for (var time = 2f; time < GameSoundsData.Instance.winMusic!.Length + 2; time += 0.05f)
        {
            game.Frames(1, 0.05f);
            Assert.True(sounds.Sum(static source => source.Exists() ? source.Volume : 0) > 0.5f, $"after {time} s");
        }
    }

    [Fact]
    public void Music_goes_on_when_asked_for_again_and_fades_into_other_music()
    {
        using var game = new ViewWorld();
        Start(game, UIMusicType.LobbyDefaultMusic);
        game.Frames(100);
        var lobby = Assert.Single(Sounding(game));
        var position = lobby.TimeSamples;
        Start(game, UIMusicType.LobbyDefaultMusic);
        Assert.Same(lobby, Assert.Single(Sounding(game)));
        Assert.Equal(position, lobby.TimeSamples);

        Start(game, UIMusicType.LobbyMissionsMusic, transition: 1);
        game.Frames(25);
        Assert.Equal(2, Sounding(game).Count);
        game.Frames(30);
        Assert.NotSame(lobby, Assert.Single(Sounding(game)));

        game.Send(NotificationType.SetUIMusicsEnabled, new NotificationParams(false));
        game.Frames(1);
        Assert.Equal(0, Assert.Single(Sounding(game)).Volume);
    }

    private static PlaySoundNotificationParams Play(ViewWorld game, UISoundType type)
    {
        var play = PlaySoundNotificationParams.Create(type);
        game.Send(NotificationType.PlayUISound, play);
        return play;
    }

    private static void Start(ViewWorld game, UIMusicType type, int? level = null, float transition = 0) =>
        game.Send(NotificationType.StartUIMusic, PlayMusicNotificationParams.Create(type, transition, level));

    private static List<AudioSource> Sounding(ViewWorld game) => [.. game.World.FindAll<AudioSource>().Where(s => s.IsPlaying)];
}
