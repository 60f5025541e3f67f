using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Tests.Combat;

namespace Sixfold.Game.Tests.Stories;

/// <summary>
/// Whatever a player presses in a fight, and however fast: his hands show what they do, and then hold a weapon that answers, in aim as long as he
/// wants that.
/// </summary>
public sealed class HandsStories
{
    private static readonly Key[] Keys =
    [
        Key.W, Key.Space, Key.R, Key.V, Key.F, Key.G, Key.X, Key.Q, Key.D1, Key.D2, Key.D3, Key.D4, Key.D5,
    ];

    [Fact]
    public void Hands_show_what_they_do_and_come_to_rest()
    {
        List<StoryStep<Stage>> steps =
        [
            .. Keys.Select(static key => new StoryStep<Stage>($"strikes {key}", 2, static _ => true, stage => stage.Hands.Played.Strike(key))),
            new("fires", 4, static _ => true, static stage => stage.Hands.Played.Press().Wait(4).Release()),
            new("begins to aim", 2, static stage => !stage.Aims, static stage => stage.HoldAim(true)),
            new("lets go of the aim", 1, static stage => stage.Aims, static stage => stage.HoldAim(false)),
            new("waits a tenth of a second", 15, static _ => true, static stage => stage.Pass(0.1f)),
            new("waits half a second", 4, static _ => true, static stage => stage.Pass(0.5f)),
            new("rests", 1, static _ => true, static stage => stage.Rest()),
        ];
        new StoryTeller<Stage>(steps, static story => new Stage(story), static (stage, _) => stage.Rest())
        {
            Length = 400,
        }.Tell(1, 2);
    }

    private sealed class Stage : IDisposable
    {
        /// <summary>Seconds in which one movement of the hands may fade into the next.</summary>
        private const float Fading = 0.5f;

        private readonly Story story;
        private float wrong;

        public Stage(Story story)
        {
            this.story = story;
            UserDBManager.userInventory.AddItem(DBManager.weaponTable.First(known => known.weaponName == "Ember").idItemAmmo, 500, true);
            Hands.Player.Get<UserInfoTraker>()!.PlayerGameInfo!.idWeaponGrenadeUpgrades.Add(6);
            Hands.Player.Get<DoubleTapSwitcher>()!._action = DoubleTapAction.Granade;
        }

        /// <summary>The mouse button for it is held.</summary>
        public bool Aims { get; private set; }

        public HandsOn Hands { get; } = new("Kestrel", "Finch", "Wren", "Heron", "Talon", "Ember");

        private string Movement => Hands.Player.Get<AnimatorMonitor>()!.arms!.CurrentState();

        public void HoldAim(bool isHeld)
        {
            Aims = isHeld;
            if (isHeld)
                Hands.Played.Press(MouseButton.Right);
            else
                Hands.Played.Release(MouseButton.Right);
        }

        public void Pass(float seconds)
        {
            const float frame = 1 / 60f;
            for (var passed = 0f; passed < seconds || Hands.Played.IsPlaying; passed += frame)
            {
                Hands.World.Step(frame);
                var isReloading = Movement.Contains("Reload", StringComparison.Ordinal) || Movement.Contains("Shells", StringComparison.Ordinal);
                wrong = isReloading && !Hands.Player.IsActive<Reload>() ? wrong + frame : 0;
                if (wrong > Fading)
                    story.Fail($"The hands show {Movement}, but don't reload.");
            }
        }

        /// <summary>Nothing more is pressed: what was under way ends, and the next shot or stab is free.</summary>
        public void Rest()
        {
            Pass(5);
            var held = Hands.Player.Get<Inventory>()!.Held;
            var busy = Hands.Player.Abilities.Where(static ability => ability is ItemAbility { IsActive: true } and not Aim).Select(static ability => ability.GetType().Name).ToList();
            if (busy.Count > 0 || held is null or { weaponClass: WeaponClass.Grenade })
                story.Fail($"The hands hold {held?.Owner.Name ?? "nothing"}, busy with {string.Join(", ", busy)}.");
            else if (Hands.Player.IsActive<Aim>() != (Aims && held.Action is ShootableWeapon))
                story.Fail($"The player {(Aims ? "aims" : "doesn't aim")}, but {held.Owner.Name} knows nothing of it.");
            else if (!Hands.Player.GetAbility<Use>()!.Start())
                story.Fail($"{held.Owner.Name} doesn't answer.");
        }

        public void Dispose() => Hands.Dispose();
    }
}
