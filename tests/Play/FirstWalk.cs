namespace Sixfold.Play;

/// <summary>A newcomer's first steps in the lobby: to the first case, gun and search. He is curious, and clicks beside what he is shown as well.</summary>
internal sealed class FirstWalk(PlayedGame game)
{
    public void Play()
    {
        Take("Open", "RareCase", butFirst: "PremiumCase/Picture");
        Take("Unlock", "UnlockLabel");
        Take("Take", "Take/Label");
        Take("Arsenal", "ArsenalTab/Press", butFirst: "ShopTab/Icon");
        Take("Class", "MachineGuns", butFirst: "Knives/ClassPicture");
        Take("Equip", "MP5/Press", butFirst: "SettingsTab/Icon");
        Take("Lobby", "LobbyTab/Press");
        game.Wait("PlayFirst");
        game.Do("sleep 0.5");
        game.Shoot("walk-Play");
        Hands.Click(game, "PlayFirst");
        game.Do("gone MetaTutorialDialog");
    }

    private void Take(string step, string control, string? butFirst = null)
    {
        game.Wait($"MetaTutorialDialog/{step}/Sign/Frame");
        game.Do("sleep 0.5");
        game.Shoot($"walk-{step}");
        if (butFirst is not null)
        {
            Hands.Click(game, butFirst);
            Hands.Strike("Escape", "Tab");
            Assert.True(game.IsThere($"MetaTutorialDialog/{step}"));
        }
        Hands.Click(game, control);
    }
}
