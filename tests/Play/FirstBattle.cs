namespace Sixfold.Play;

/// <summary>Learns to fight as a stranger does, from the first lesson into the lobby.</summary>
internal sealed class FirstBattle(PlayedGame game)
{
    public void Play()
    {
        game.Wait("Lesson");
        var hands = new Newcomer(game);
        string Lesson() => game.Do("read Lesson/Title");
        void Await(string lesson)
        {
            for (var end = DateTime.UtcNow.AddSeconds(60); Lesson() != lesson; Thread.Sleep(100))
                game.Demand(end, $"\"{lesson}\" doesn't begin; he is at \"{Lesson()}\".");
            game.Shoot($"tutorial-{lesson}");
        }

        Await("Look around");
        hands.Face("Waypoint1", 8);
        Await("Get moving");
        hands.WalkTo("Waypoint1", () => Lesson() == "Keep going");
        hands.WalkTo("Waypoint2", () => Lesson() == "Almost there");
        hands.WalkTo("Waypoint3", () => Lesson() == "Open fire");
        Await("Open fire");
        Thread.Sleep(700);
        Shoot("Target1", "Target2");
        Await("Switch weapons");
        Hands.Strike("q");
        Await("Take aim");
        Hands.Hold(3);
        Await("Steady hand");
        Thread.Sleep(700);
        Shoot("Target3", "Target4");
        Await("Lower your weapon");
        Hands.LetGo(3);
        Await("Fire in the hole");
        Thread.Sleep(700);
        for (var end = DateTime.UtcNow.AddSeconds(120); !IsThere("Continue"); Thread.Sleep(2500))
        {
            game.Demand(end, "His grenades miss.");
            // The first one mostly takes all three. Otherwise he goes for what still stands.
            hands.Face(Array.Find(["Target6", "Target5", "Target7"], target => IsThere($"{target}/Above")) ?? "Target6", 2, above: 12);
            Hands.Strike("g");
        }
        game.Shoot("tutorial-end");
        Hands.Click(game, "Continue");
        game.Do("gone Continue 20");
        game.Wait("LobbyScreen", 40);
        Assert.Equal("Lobby", game.Do("scene"));

        void Shoot(params string[] targets)
        {
            var lesson = Lesson();
            foreach (var target in targets)
            {
                for (var end = DateTime.UtcNow.AddSeconds(90); IsThere($"{target}/Above") && Lesson() == lesson; Thread.Sleep(200))
                {
                    game.Demand(end, $"He misses {target}.");
                    hands.Face(target, 0.5f, height: 1.34f);
                    Hands.Hold(1);
                    Thread.Sleep(150);
                    Hands.LetGo(1);
                }
            }
        }

        bool IsThere(string name) => game.IsThere(name);
    }
}
